// EventQueue: events on their way to the member server.
//
// Events wait in a file, one a line and the oldest first, until the server has taken them, however often the
// app ends meanwhile. It may get one twice, and knows it by its "event_id". Those for which the device has no
// room wait in memory alone.
#pragma once

#include "engine/base/Task.h"

#include <deque>
#include <filesystem>

class EventQueue : public Kept {
public:
    explicit EventQueue(std::filesystem::path f) : file(std::move(f)) {}

    void Add(const std::string& line);
    void SendNow(); // without waiting for the next attempt

protected:
    void Initialize() override; // what an earlier run has left is sent at once
    void Ended() override;

private:
    static constexpr size_t MostEvents = 1000;
    static constexpr int LongestDelay = 300; // seconds

    struct Waiting {
        std::string line;
        bool isInFile = true;
    };

    bool Write(const std::string& line);
    Task<> ProcessQueue();
    Task<> Retry();
    bool IsValid(const std::string& line) const;
    void ReadFile();
    void RemoveFirst();
    void RewriteFile();

    const std::filesystem::path file;
    std::deque<Waiting> lines;
    // Lines that were sent stay at the beginning of the file for a while. This second file names one of the
    // last of them, or one that the file no longer has.
    const std::filesystem::path lastGone = file.string() + ".sent";
    size_t goneLines = 0;

    bool isSending = false, isOffline = false;
    int retryDelay = 1;
    double retryTime = 0; // 0: none is due
};

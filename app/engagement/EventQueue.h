// EventQueue: events on their way to the member server.
//
// Events wait in a file, one a line and the oldest first, until the server has taken them, however often the
// app ends meanwhile. It may get one twice, and knows it by its "event_id".
#pragma once

#include "engine/base/Task.h"

#include <deque>
#include <filesystem>

class EventQueue : public Kept {
public:
    explicit EventQueue(std::filesystem::path f) : file(std::move(f)) {}

    void Add(const std::string& line);

protected:
    void Initialize() override; // what an earlier run has left is sent at once

private:
    static constexpr size_t MostEvents = 1000;
    static constexpr int LongestDelay = 300; // seconds

    Task<> ProcessQueue();
    bool IsValid(const std::string& line) const;
    void RewriteFile();

    const std::filesystem::path file;
    std::deque<std::string> lines; // not yet accepted; the file may still hold some that were

    bool isSending = false, isWaiting = false, isOffline = false;
    int retryDelay = 1;
};

// EventQueue: events waiting to be sent to the member server.
//
// Events stay in a file, one per line and oldest first, until the server has accepted them, even across
// restarts. The server may receive an event twice, but recognizes it by its "event_id".
#pragma once

#include "engine/base/Task.h"

#include <deque>
#include <filesystem>

class EventQueue : public Kept {
public:
    explicit EventQueue(std::filesystem::path f) : file(std::move(f)) {}

    void Add(const std::string& line);

protected:
    void Initialize() override; // sends events left over from earlier runs

private:
    static constexpr size_t MaxEvents = 1000;
    static constexpr int MaxRetryDelay = 300; // in seconds

    Task<> ProcessQueue();
    Task<> RetryLater();
    bool IsValid(const std::string& line) const; // if not, reports the problem
    void RewriteFile();

    const std::filesystem::path file;
    std::deque<std::string> lines; // not accepted yet; the file may still contain some that were

    bool isSending = false;
    bool isRetryScheduled = false;
    bool isOffline = false; // when it last tried to send
    int retryDelay = 1;     // in seconds; doubles with each failure
};

// AnalyticsQueue: analytics events waiting to be sent to the member server.
//
// Events stay in a file, one per line and oldest first, until the server has accepted them, even across
// restarts. The server may receive an event twice, but recognizes it by its "event_id".
#pragma once

#include "engine/base/Task.h"

#include <deque>
#include <filesystem>

class AnalyticsQueue : public Kept {
public:
    explicit AnalyticsQueue(std::filesystem::path f) : file(std::move(f)) {}

    void Add(const std::string& line); // an AnalyticsEvent as JSON

protected:
    void Initialize() override; // sends events left over from earlier runs

private:
    static constexpr size_t MaxEvents = 1000;
    static constexpr int MaxRetryDelaySeconds = 300;

    Task<> ProcessQueue();
    Task<> RetryLater();
    bool CheckAndReport(const std::string& line) const; // false if the line isn't an event
    void Append(const std::string& line);               // throws a FileError if there's no room for it
    void RewriteFile();

    const std::filesystem::path file;
    std::deque<std::string> lines; // events not accepted yet; the file may still contain accepted ones

    bool isSending = false;
    bool isRetryScheduled = false;
    bool isOffline = false;    // at the last attempt to send events
    int retryDelaySeconds = 1; // doubles with each failure
};

#include "app/engagement/AnalyticsQueue.h"

#include "app/base/BuildInfo.h"
#include "app/base/Masked.h"
#include "app/user/QvApi.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/store/DiskSpace.h"
#include "engine/store/Files.h"

#include <algorithm>
#include <cerrno>

void AnalyticsQueue::Initialize() {
    try {
        if (exists(file))
            for (const std::string& line : Files::ReadLines(file)) {
                const bool isBlank = Trim(line).empty(); // only in a damaged file
                // Blank lines are dropped, except for one at the start, which ProcessQueue reports.
                const bool mustReport = isBlank && lines.empty();
                if (!isBlank || mustReport) lines.push_back(line);
            }
    } catch (const FileError& error) { Log::Error("Error reading events file: {}", error.what()); }
    ProcessQueue().BindTo(this).Forget();
}

void AnalyticsQueue::Add(const std::string& line) {
    if (lines.size() >= MaxEvents) {
        Log::Warning("Maximum event storage reached. Discarding oldest event.");
        lines.pop_front();
        RewriteFile();
    }
    try {
        Append(line);
    } catch (const FileError& error) {
        Log::Error("Error writing event to file: {}", error.what()); // the event is lost
    }
    ProcessQueue().BindTo(this).Forget();
}

void AnalyticsQueue::Append(const std::string& line) {
    // The last free space on the device is reserved for the children's progress.
    if (!DiskSpace::Fits(file, int64_t(line.size()))) throw FileError(ENOSPC, file);
    Files::AppendLine(file, line);
    lines.push_back(line);
}

Task<> AnalyticsQueue::ProcessQueue() {
    if (isSending) co_return;
    const bool wasOffline = isOffline;
    isOffline = Device::I().Network() == NetworkKind::None;
    if (isOffline) {
        if (!wasOffline) Log::Warning("No internet connection. Skipping event processing.");
        co_return; // adding the next event tries again
    }
    if (lines.empty()) co_return;

    isSending = true;
    bool hasRemovedAny = false;
    while (!lines.empty()) {
        const std::string line = lines.front();
        const bool isEvent = CheckAndReport(line); // anything else is removed without being sent
        if (isEvent) {
            const auto reply = co_await QvApi::Analytics(line);
            if (!reply.Successful()) {
                Log::Warning("Failed to send event ({}). Will retry after delay.",
                             reply.HasErrors() ? reply.ListAllErrorTypes() : EnumName(reply.status));
                break;
            }
            retryDelaySeconds = 1;
        }
        // A full queue may have dropped the event in the meantime.
        if (!lines.empty() && lines.front() == line) lines.pop_front();
        hasRemovedAny = true;
        // Rewriting the whole file for each event would be slow, so do it for every tenth. If the app quits
        // in between, it sends the last few events again.
        if (lines.size() % 10 == 0) RewriteFile();
    }
    isSending = false;
    if (hasRemovedAny) RewriteFile();
    if (!lines.empty() && !isRetryScheduled) RetryLater().BindTo(this).Forget();
}

Task<> AnalyticsQueue::RetryLater() {
    isRetryScheduled = true;
    Log::Info("Retrying event processing after {} seconds.", retryDelaySeconds);
    co_await Delay(1000 * retryDelaySeconds);
    isRetryScheduled = false;
    retryDelaySeconds = std::min(retryDelaySeconds * 2, MaxRetryDelaySeconds);
    ProcessQueue().BindTo(this).Forget();
}

bool AnalyticsQueue::CheckAndReport(const std::string& line) const {
    if (Trim(line).empty()) {
        const std::string message = "Encountered empty or whitespace-only event data.";
        Log::Write(LogKind::Warning, message);
        BuildInfo::ReportError("EmptyAnalyticsEvent", message);
        return false;
    }
    std::string problem;
    try {
        using Values = std::map<std::string, std::optional<std::string>>;
        auto event = FromJson<std::optional<Values>>(line);
        if (event && event->contains("event_id")) return true;
        problem = fmt::format("Deserialized event data is null or missing required keys.\n"
                              "Event JSON: {0}\n"
                              "Event ID: \n" // shows what's wrong: the event has none
                              "Event Name: {1}\n"
                              "Event Data: {0}\n"
                              "Event File Path: {2}\n"
                              "Remaining Event Count: {3}\n",
                              Masked(line), event ? (*event)["event_name"].value_or("") : "", file.string(),
                              lines.size());
    } catch (const std::exception& error) {
        problem = std::string("Error deserializing event data: ") + error.what();
    }
    Log::Write(LogKind::Error, problem);
    BuildInfo::ReportError("InvalidAnalyticsEvent", problem);
    return false;
}

void AnalyticsQueue::RewriteFile() {
    std::string text;
    for (const std::string& line : lines) text += line + "\n";
    try {
        std::error_code ignored;
        if (text.empty())
            remove(file, ignored);
        else
            Files::Write(file, text);
    } catch (const FileError& error) { Log::Error("Error updating events file: {}", error.what()); }
}

#include "app/engagement/EventQueue.h"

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

void EventQueue::Initialize() {
    try {
        if (exists(file))
            for (const std::string& line : Files::ReadLines(file)) {
                const bool isBlank = Trim(line).empty();
                // Blank lines are only kept at the start, so they're reported at most once.
                if (!isBlank || lines.empty()) lines.push_back(line);
            }
    } catch (const FileError& error) { Log::Error("Error reading events file: {}", error.what()); }
    ProcessQueue().BindTo(this).Forget();
}

void EventQueue::Add(const std::string& line) {
    if (lines.size() >= MaxEvents) {
        Log::Warning("Maximum event storage reached. Discarding oldest event.");
        lines.pop_front();
        RewriteFile();
    }
    try {
        if (!DiskSpace::Fits(file, int64_t(line.size()))) throw FileError(ENOSPC, file);
        Files::AppendLine(file, line);
        lines.push_back(line);
    } catch (const FileError& error) { Log::Error("Error writing event to file: {}", error.what()); }
    ProcessQueue().BindTo(this).Forget();
}

Task<> EventQueue::ProcessQueue() {
    if (isSending) co_return;
    const bool wasOffline = isOffline;
    isOffline = Device::I().Network() == NetworkKind::None;
    if (isOffline) {
        if (!wasOffline) Log::Warning("No internet connection. Skipping event processing.");
        co_return; // the next event tries again
    }
    if (lines.empty()) co_return;

    isSending = true;
    bool hasRemovedAny = false;
    while (!lines.empty()) {
        const std::string line = lines.front();
        if (IsValid(line)) {
            const auto reply = co_await QvApi::Analytics(line);
            if (!reply.Successful()) {
                Log::Warning("Failed to send event ({}). Will retry after delay.",
                             reply.HasErrors() ? reply.ListAllErrorTypes() : EnumName(reply.status));
                break;
            }
            retryDelay = 1;
        }
        // A full queue may have dropped the event in the meantime.
        if (!lines.empty() && lines.front() == line) lines.pop_front();
        hasRemovedAny = true;
        if (lines.size() % 10 == 0) RewriteFile(); // the app may quit before all are sent
    }
    isSending = false;
    if (hasRemovedAny) RewriteFile();
    if (!lines.empty() && !isRetryScheduled) RetryLater().BindTo(this).Forget();
}

Task<> EventQueue::RetryLater() {
    isRetryScheduled = true;
    Log::Info("Retrying event processing after {} seconds.", retryDelay);
    co_await Delay(1000 * retryDelay);
    isRetryScheduled = false;
    retryDelay = std::min(retryDelay * 2, MaxRetryDelay);
    ProcessQueue().BindTo(this).Forget();
}

bool EventQueue::IsValid(const std::string& line) const {
    if (Trim(line).empty()) {
        const std::string message = "Encountered empty or whitespace-only event data.";
        Log::Write(LogKind::Warning, message);
        BuildInfo::ReportError("EmptyAnalyticsEvent", message);
        return false;
    }
    std::string problem;
    try {
        auto event = FromJson<std::optional<std::map<std::string, std::optional<std::string>>>>(line);
        if (event && event->contains("event_id")) return true;
        problem = fmt::format("Deserialized event data is null or missing required keys.\n"
                              "Event JSON: {0}\n"
                              "Event ID: \n"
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

void EventQueue::RewriteFile() {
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

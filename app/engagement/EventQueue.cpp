#include "app/engagement/EventQueue.h"

#include "app/base/BuildInfo.h"
#include "app/base/Masked.h"
#include "app/engagement/AnalyticsEvent.h"
#include "app/user/LoginAliases.h"
#include "app/user/QvApi.h"
#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/store/DiskSpace.h"
#include "engine/store/Files.h"

#include <algorithm>
#include <fstream>

void EventQueue::Initialize() {
    try {
        if (exists(file)) ReadFile();
    } catch (const FileError& error) { Log::Error("Error reading events file: {}", error.what()); }
    for (; lines.size() > MostEvents; ++goneLines) lines.pop_front();
    ProcessQueue().Forget();
    Retry().BindTo(this).Forget();
}

void EventQueue::ReadFile() {
    const auto all = Files::ReadLines(file);
    auto first = all.begin();
    if (exists(lastGone)) {
        const auto gone = std::ranges::find(all, Files::Read(lastGone));
        if (gone != all.end()) first = gone + 1;
    }
    goneLines = size_t(first - all.begin());
    // Blank lines are reported once, however many there are: only one at the beginning stays.
    for (const std::string& line : std::ranges::subrange(first, all.end()))
        if (lines.empty() || !Trim(line).empty()) lines.push_back({line});
}

void EventQueue::Ended() {
    if (goneLines > 0) RewriteFile();
}

bool EventQueue::Write(const std::string& line) {
    if (!DiskSpace::Fits(file, int64_t(line.size()))) return false;
    try {
        Files::AppendLine(file, line);
        return true;
    } catch (const FileError& error) {
        Log::Error("Error writing event to file: {}", error.what());
        return false;
    }
}

void EventQueue::Add(const std::string& line) {
    lines.push_back({line, Write(line)});
    if (lines.size() > MostEvents) {
        Log::Warning("Maximum event storage reached. Discarding oldest event.");
        RemoveFirst();
    }
    ProcessQueue().Forget();
}

void EventQueue::SendNow() {
    retryDelay = 1;
    retryTime = 0;
    ProcessQueue().Forget();
}

static std::string WithAliases(const std::string& line) {
    auto event = FromJson<std::vector<AnalyticsEvent::Entry>>(line);
    for (auto& [name, value] : event)
        if (value) value = LoginAliases::Replace(name, *value);
    return ToJson(event);
}

Task<> EventQueue::ProcessQueue() {
    if (isSending) co_return;
    if (Device::I().Network() == NetworkKind::None) {
        if (!std::exchange(isOffline, true))
            Log::Warning("No internet connection. Skipping event processing.");
        co_return;
    }
    isOffline = false;
    isSending = true;
    std::string failure;
    while (!lines.empty()) {
        const std::string line = lines.front().line;
        if (!IsValid(line)) {
            RemoveFirst();
            continue;
        }
        auto reply = co_await QvApi::Analytics(WithAliases(line));
        if (!reply.Successful()) {
            failure = reply.HasErrors() ? reply.ListAllErrorTypes() : EnumName(reply.status);
            break;
        }
        retryDelay = 1;
        retryTime = 0;
        // A full queue may have dropped the event meanwhile.
        if (!lines.empty() && lines.front().line == line) RemoveFirst();
    }
    isSending = false;
    if (lines.empty() || retryTime > 0) co_return;
    Log::Warning("Failed to send event ({}). Retrying event processing after {} seconds.", failure,
                 retryDelay);
    retryTime = Clock::UnscaledTime() + retryDelay;
}

// Sends the queue again after a failure, later and later until the server answers.
Task<> EventQueue::Retry() {
    for (;;) {
        co_await Until([this] { return retryTime > 0 && Clock::UnscaledTime() >= retryTime; });
        retryTime = 0;
        retryDelay = std::min(retryDelay * 2, LongestDelay);
        co_await ProcessQueue();
    }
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

// A frame waits while the file is written anew, so that only happens once much of the queue is gone.
void EventQueue::RemoveFirst() {
    const Waiting gone = std::move(lines.front());
    lines.pop_front();
    if (gone.isInFile) ++goneLines;
    if (lines.empty() || goneLines > MostEvents) return RewriteFile();
    // Should a crash cut this short, the last few events are sent once more.
    if (gone.isInFile) std::ofstream(lastGone, std::ios::binary) << gone.line;
}

void EventQueue::RewriteFile() {
    goneLines = 0;
    std::string text;
    for (const Waiting& waiting : lines)
        if (waiting.isInFile) text += waiting.line + "\n";
    if (text.empty()) {
        std::error_code ignored;
        remove(file, ignored);
        return void(remove(lastGone, ignored));
    }
    try {
        Files::Write(file, text);
    } catch (const FileError& error) { Log::Error("Error updating events file: {}", error.what()); }
}

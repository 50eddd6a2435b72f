#include "engine/base/Log.h"

#include "engine/base/Cancellation.h"
#include "engine/base/Clock.h"

#include <atomic>
#include <cstdio>
#include <optional>

std::string Log::Line(LogKind kind, const std::string& text) {
    static constexpr const char* names[] = {"", "Warning: ", "Error: ", "Exception: "};
    return fmt::format("{:9.3f} {}{}", Clock::UnscaledTime(), names[int(kind)], text);
}

void Log::Write(LogKind kind, const std::string& text) {
    if (echo) std::fputs((Line(kind, text) + '\n').c_str(), stderr); // ignores errors, such as a full disk
    Written(kind, text);
}

// The message of the error being handled, or nothing for a cancellation, which isn't a failure.
static std::optional<std::string> CaughtMessage() {
    try {
        throw;
    } catch (const Cancelled&) { return std::nullopt; } catch (const std::exception& error) {
        return error.what();
    } catch (...) { return "an error of an unknown kind"; }
}

void ReportCaughtError() {
    const std::optional<std::string> message = CaughtMessage();
    if (!message) return;
    // Log::Written and Log::Unhandled call handlers. If a handler throws, its error is reported by another
    // call of this function, inside the first one.
    static int runningReports = 0;
    if (runningReports > 1) return; // reporting a handler's error has failed, too, and might do so forever
    const bool isFromHandler = runningReports == 1;
    ++runningReports;
    Log::Write(LogKind::Exception, *message);
    if (!isFromHandler) Log::Unhandled(*message); // a handler's own error is only logged
    --runningReports;
}

void Guarded(const std::function<void()>& callback) {
    try {
        callback();
    } catch (...) { ReportCaughtError(); }
}

HandlerId NextHandlerId() {
    static std::atomic<HandlerId> last = 0;
    return ++last;
}

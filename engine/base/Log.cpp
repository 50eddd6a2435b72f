#include "engine/base/Log.h"

#include "engine/base/Cancellation.h"
#include "engine/base/Clock.h"

#include <atomic>
#include <cstdio>

std::string Log::Line(LogKind kind, const std::string& text) {
    static constexpr const char* names[] = {"", "Warning: ", "Error: ", "Exception: "};
    return fmt::format("{:9.3f} {}{}", Clock::UnscaledTime(), names[int(kind)], text);
}

void Log::Write(LogKind kind, const std::string& text) {
    if (echo) std::fputs((Line(kind, text) + '\n').c_str(), stderr); // ignores a full disk
    Written(kind, text);
}

void ReportCaughtError() {
    std::string text;
    try {
        throw;
    } catch (const Cancelled&) { return; } catch (const std::exception& error) {
        text = error.what();
    } catch (...) { text = "an error of an unknown kind"; }
    // Handlers of Log::Unhandled may throw too. That's logged but not passed to them.
    static int depth = 0;
    if (depth > 1) return;
    ++depth;
    Log::Write(LogKind::Exception, text);
    if (depth == 1) Log::Unhandled(text);
    --depth;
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

#include "engine/base/Log.h"

#include "engine/base/Cancellation.h"
#include "engine/base/Clock.h"

#include <atomic>
#include <cstdio>

void Log::Write(LogKind kind, const std::string& text) {
    static constexpr const char* names[] = {"", "Warning: ", "Error: ", "Exception: "};
    // A full disk behind standard error must not stop the app.
    if (echo)
        std::fputs(fmt::format("{:9.3f} {}{}\n", Clock::UnscaledTime(), names[int(kind)], text).c_str(),
                   stderr);
    Written(kind, text);
}

void ReportCaughtError() {
    std::string text;
    try {
        throw;
    } catch (const Cancelled&) { return; } catch (const std::exception& error) {
        text = error.what();
    } catch (...) { text = "an error of an unknown kind"; }
    // Handlers of Log::Unhandled may fail too. They hear of that once, not again and again.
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

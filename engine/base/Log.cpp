#include "engine/base/Log.h"

#include "engine/base/Cancellation.h"
#include "engine/base/Clock.h"

#include <atomic>
#include <cstdio>

void Log::Write(LogKind kind, const std::string& text) {
    static constexpr const char* names[] = {"", "Warning: ", "Error: ", "Exception: "};
    if (echo) fmt::print(stderr, "{:9.3f} {}{}\n", Clock::UnscaledTime(), names[int(kind)], text);
    Written(kind, text);
}

void ReportCaughtError() {
    std::string text;
    try {
        throw;
    } catch (const Cancelled&) { return; } catch (const std::exception& error) {
        text = error.what();
    } catch (...) { text = "an error of an unknown kind"; }
    Log::Write(LogKind::Exception, text);
    Log::Unhandled(text);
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

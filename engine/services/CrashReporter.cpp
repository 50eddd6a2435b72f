#include "engine/services/CrashReporter.h"

#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"

static CrashReporter::Settings settings;
static HandlerId listening = 0;

static void Stop() {
    Log::Unhandled.Remove(listening);
    settings = {};
}
static const StepHook stop(Step::Close, &Stop);

void CrashReporter::Start(Settings newSettings) {
    Stop();
    settings = std::move(newSettings);
    listening = Log::Unhandled.Add([](const std::string& error) { Notify("UnhandledError", error); });
    std::string line =
        fmt::format("Crash reporter: version {}, {}, without", settings.appVersion, settings.releaseStage);
    for (AutomaticReport kind : settings.switchedOff) line += " " + EnumName(kind);
    Log::Write(LogKind::Info, line);
}

void CrashReporter::SetUser(const std::string& id, const std::string&, const std::string&) {
    Log::Info("Crash reporter: the user is {}", id);
}

void CrashReporter::LeaveBreadcrumb(const std::string& text,
                                    const std::map<std::string, std::string>& values) {
    std::string line = "Crash reporter: breadcrumb " + text;
    for (auto& [name, value] : values) line += ", " + name + ": " + value;
    Log::Write(LogKind::Info, line);
}

void CrashReporter::Notify(CrashReport report) {
    bool shouldSend = true; // even if beforeSending fails
    if (settings.beforeSending) Guarded([&] { shouldSend = settings.beforeSending(report); });
    if (!shouldSend) return;
    // On the desktop, reports go to the log instead of the app's developers.
    std::string text = "Crash report: " + report.name + "\n" + report.message;
    for (auto& [section, values] : report.sections)
        for (auto& [name, value] : values) text += "\n" + section + "." + name + ": " + value;
    Log::Write(report.severity == Severity::Info ? LogKind::Info : LogKind::Warning, text);
}

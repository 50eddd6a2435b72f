// CrashReporter: tells the app's developers what went wrong. On the desktop, it writes to the log instead.
#pragma once

#include "engine/base/Enum.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

// Reports the system makes automatically.
ENUM(AutomaticReport, ThermalKill, NotResponding, Hang, OutOfMemory, NativeCrash)
enum class Severity { Info, Warning, Error };

struct CrashReport {
    std::string name, message;                                          // a message may have several lines
    std::map<std::string, std::map<std::string, std::string>> sections; // values by section and name
    Severity severity = Severity::Error;
};

class CrashReporter {
public:
    using Sections = decltype(CrashReport::sections);

    struct Settings {
        std::string appVersion, releaseStage;
        std::vector<AutomaticReport> switchedOff;
        // Can add to a report. Returns whether to send it.
        std::function<bool(CrashReport&)> beforeSending;
    };
    // Uncaught errors are reported from then on.
    static void Start(Settings settings);

    static void SetUser(const std::string& id, const std::string& email, const std::string& name);
    // Saves a step for later reports, to show what led to a crash.
    static void LeaveBreadcrumb(const std::string& text,
                                const std::map<std::string, std::string>& values = {});

    // Reports a problem that the app has handled.
    static void Notify(CrashReport report);
    static void Notify(const std::string& name, const std::string& message, const Sections& sections = {}) {
        Notify({name, message, sections});
    }
};

// CrashReporter: tells the makers of the app what went wrong. On the desktop the log is told instead.
#pragma once

#include "engine/base/Enum.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

// Reports that systems make by themselves.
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
        // Sees each report, may add to it, and answers whether it is sent.
        std::function<bool(CrashReport&)> beforeSending;
    };
    // From now on it also reports errors that nobody has caught.
    static void Start(Settings settings);

    static void SetUser(const std::string& id, const std::string& email, const std::string& name);
    // Notes a step that the reports to come tell, so that one can see how it came to a crash.
    static void LeaveBreadcrumb(const std::string& text,
                                const std::map<std::string, std::string>& values = {});

    // Something went wrong, and the app has dealt with it.
    static void Notify(CrashReport report);
    static void Notify(const std::string& name, const std::string& message, const Sections& sections = {}) {
        Notify({name, message, sections});
    }
};

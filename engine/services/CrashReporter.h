// CrashReporter: tells the makers of the app what went wrong. On the desktop the log is told instead.
#pragma once

#include <map>
#include <string>

class CrashReporter {
public:
    // Values by section and name.
    using Sections = std::map<std::string, std::map<std::string, std::string>>;

    // Something went wrong, and the app has dealt with it.
    static void Notify(const std::string& name, const std::string& message, const Sections& sections = {});
};

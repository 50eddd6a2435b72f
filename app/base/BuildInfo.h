// BuildInfo: what every room may ask about this build, and where it reports errors that it has dealt with.
#pragma once

#include "engine/device/Device.h"
#include "engine/services/CrashReporter.h"

struct BuildInfo {
    static bool IsDevelopmentBuild() { return Device::isDevelopmentBuild; }
    static bool SendCrashReports() { return !IsDevelopmentBuild(); }
    // Does nothing in a build that sends no reports.
    static void ReportError(const std::string& name, const std::string& message,
                            const CrashReporter::Sections& sections = {}) {
        if (SendCrashReports()) CrashReporter::Notify(name, message, sections);
    }
    static const char* GetDeviceType() { return "android"; } // which the member server relies on
};

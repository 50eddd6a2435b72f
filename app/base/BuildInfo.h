// BuildInfo: information about this build, and a way to report errors that have already been handled.
#pragma once

#include "engine/device/Device.h"
#include "engine/services/CrashReporter.h"

struct BuildInfo {
    static bool IsDevelopmentBuild() { return Device::isDevelopmentBuild; }
    static bool SendCrashReports() { return !IsDevelopmentBuild(); }
    // Does nothing in builds that don't send reports.
    static void ReportError(const std::string& name, const std::string& message,
                            const CrashReporter::Sections& sections = {}) {
        if (SendCrashReports()) CrashReporter::Notify(name, message, sections);
    }
    static const char* GetDeviceType() { return "android"; } // the member server relies on this
};

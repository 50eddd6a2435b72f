// CrashReporterInitializer: starts the crash reporter, and lets every report say whose app it was.
#pragma once

#include <string>
#include <vector>

struct CrashReport;

struct CrashReporterInitializer {
    // Parts of messages that are known to be harmless. Reports with them are dropped.
    static inline std::vector<std::string> IgnoredReports;

    CrashReporterInitializer();

private:
    static bool OnCrashReportSend(CrashReport& report);
};

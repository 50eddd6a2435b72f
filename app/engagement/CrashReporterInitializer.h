// CrashReporterInitializer: starts the crash reporter, and lets every report say whose app it was.
#pragma once

#include "engine/base/Event.h"

#include <string>

struct CrashReport;

struct CrashReporterInitializer {
    // Parts of messages that are known to be harmless. Reports with them are dropped.
    static inline std::vector<std::string> IgnoredReports;
    // For pages that have something to add to each report.
    static inline Event<CrashReport&> Reporting;

    CrashReporterInitializer();

private:
    static bool OnCrashReportSend(CrashReport& report);
};

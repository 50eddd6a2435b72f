// CrashReporterInitializer: starts the crash reporter, and adds the current user to every report.
#pragma once

#include "engine/base/Event.h"

#include <string>

struct CrashReport;

struct CrashReporterInitializer {
    // Parts of messages that are known to be harmless. Reports with them are dropped.
    static inline std::vector<std::string> IgnoredReports;
    // Lets pages add something to each report.
    static inline Event<CrashReport&> BeforeReportIsSent;

    CrashReporterInitializer();

private:
    static bool OnCrashReportSend(CrashReport& report);
};

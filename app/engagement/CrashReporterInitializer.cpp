#include "app/engagement/CrashReporterInitializer.h"

#include "app/base/BuildInfo.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/store/Secrets.h"

CrashReporterInitializer::CrashReporterInitializer() {
    using enum AutomaticReport;
    CrashReporter::Start({.appVersion = Device::AppVersion(),
                          .releaseStage = BuildInfo::IsDevelopmentBuild() ? "development" : "production",
                          .switchedOff = {ThermalKill, NotResponding, Hang, OutOfMemory, NativeCrash},
                          .beforeSending = &OnCrashReportSend});
}

// Adds details to the report. Returns whether to send it.
bool CrashReporterInitializer::OnCrashReportSend(CrashReport& report) {
    for (const std::string& part : IgnoredReports)
        if (report.message.find(part) != std::string::npos) {
            Log::Info("A harmless error is not reported: {}", report.message);
            return false;
        }
    const GrownupModel& grownup = Users().Grownup();
    const auto child = Users().CurrentChild();
    auto& values = report.sections["custom"];
    values["GrownupId"] = std::to_string(grownup.GrownupId());
    values["GrownupGuid"] = Secrets::Fingerprint(grownup.grownupGuid);
    values["DeviceId"] = Device::I().Alias();
    values["ActiveUserId"] = child ? child->childsId : "";
    BeforeReportIsSent(report);
    return true;
}

#include "engine/services/OutsideAnalytics.h"

#include "engine/base/Log.h"

void OutsideAnalytics::SetCollecting(bool on) { Log::Info("Outside analytics: collecting {}", on); }
void OutsideAnalytics::SetUserId(const std::string& id) { Log::Info("Outside analytics: user {}", id); }
void OutsideAnalytics::SetUserEmail(const std::string&) {
    Log::Info("Outside analytics: the user has an email address");
}
void OutsideAnalytics::Record(const std::string& event,
                              const std::optional<std::pair<std::string, int64_t>>& detail) {
    if (detail)
        Log::Info("Outside analytics: {}, {} {}", event, detail->first, detail->second);
    else
        Log::Info("Outside analytics: {}", event);
}

// OutsideAnalytics: app-wide milestones, counted by an outside service. On the desktop, they go to the log
// instead. The app's own records are kept separately.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>

struct OutsideAnalytics {
    static void SetCollecting(bool on);
    static void SetUserId(const std::string& id);
    static void SetUserEmail(const std::string& email); // so that conversions can be measured
    static void Record(const std::string& event,
                       const std::optional<std::pair<std::string, int64_t>>& detail = std::nullopt);
};

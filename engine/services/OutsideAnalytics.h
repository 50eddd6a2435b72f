// OutsideAnalytics: milestones of the whole app, counted by a service outside. On the desktop the log is told
// instead. What the app itself records goes another way.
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

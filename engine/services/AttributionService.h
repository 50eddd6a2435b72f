// AttributionService: which link or ad brought someone here. On the desktop, it writes to the log, and the
// source is always "none".
#pragma once

#include "engine/base/Json.h"

#include <functional>

struct AttributionService {
    using Data = std::vector<std::pair<std::string, JsonValue>>;

    static void Listen(std::function<void(const std::string& link)> onLink,
                       std::function<void(const Data&)> onAttribution);
    static void Record(const std::string& event, const std::map<std::string, std::string>& meaning = {},
                       const std::map<std::string, std::string>& details = {});
};

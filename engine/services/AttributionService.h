// AttributionService: which link or advertisement has brought somebody here. On the desktop the log is told,
// and everybody has come by themselves.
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

#include "engine/services/AttributionService.h"

#include "engine/base/Log.h"

void AttributionService::Listen(std::function<void(const std::string&)>,
                                std::function<void(const Data&)> onAttribution) {
    const Data attribution{{"source", JsonValue{"\"none\""}}};
    Guarded([&] { onAttribution(attribution); });
}

void AttributionService::Record(const std::string& event, const std::map<std::string, std::string>& meaning,
                                const std::map<std::string, std::string>& details) {
    std::string line = "Attribution: " + event;
    for (auto* values : {&meaning, &details})
        for (auto& [name, value] : *values) line += ", " + name + ": " + value;
    Log::Write(LogKind::Info, line);
}

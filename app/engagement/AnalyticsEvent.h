// AnalyticsEvent: named values, in the order they were added.
#pragma once

#include "engine/base/Json.h"

class AnalyticsEvent {
public:
    using Entry = std::pair<std::string, std::optional<std::string>>;

    explicit AnalyticsEvent(const std::string& name) { Set("event_name", name); }

    // An existing name keeps its place. Empty text is written as null.
    void Set(const std::string& name, const std::string& text) {
        auto place =
            std::find_if(entries.begin(), entries.end(), [&](auto& entry) { return entry.first == name; });
        if (place == entries.end()) place = entries.emplace(place, name, std::nullopt);
        place->second = text.empty() ? std::nullopt : std::optional(text);
    }
    void Set(const std::string& name, int64_t number) { Set(name, std::to_string(number)); }
    void SetUnlessEmpty(const std::string& name, const std::string& text) {
        if (!text.empty()) Set(name, text);
    }

    const std::string& Name() const { return *entries.front().second; }
    std::string Json() const { return ToJson(entries); }

private:
    std::vector<Entry> entries;
};

// AnalyticsEvent: named values, in the order they were added.
#pragma once

#include "engine/base/Json.h"

#include <algorithm>

class AnalyticsEvent {
public:
    using Entry = std::pair<std::string, std::optional<std::string>>;

    explicit AnalyticsEvent(const std::string& name) { Set("event_name", name); }

    // An existing name keeps its place. Empty text is written as null.
    void Set(const std::string& name, const std::string& text) {
        const auto value = text.empty() ? std::nullopt : std::optional(text);
        const auto existing = std::ranges::find(entries, name, &Entry::first);
        if (existing == entries.end())
            entries.emplace_back(name, value);
        else
            existing->second = value;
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

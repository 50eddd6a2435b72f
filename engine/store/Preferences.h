// Preferences: integers, decimals, flags and strings that are kept between runs, each under a key.
#pragma once

#include "engine/base/Json.h"

class Preferences {
public:
    static bool Has(const std::string& key);
    // `otherwise` if the value is missing or has another type.
    template <class T> static T Get(const std::string& key, T otherwise = {}) {
        const JsonValue* value = Find(key);
        if (!value) return otherwise;
        try {
            return FromJson<T>(value->text);
        } catch (const JsonKindError&) { return otherwise; }
    }
    static std::string Get(const std::string& key, const char* otherwise) {
        return Get<std::string>(key, otherwise);
    }

    template <class T> static void Set(const std::string& key, const T& value) {
        SetValue(key, {ToJson(value)});
    }
    static void Set(const std::string& key, const char* value) { Set<std::string>(key, value); }

    // Records, lists and maps are stored as JSON text. `otherwise` if it's missing or unreadable.
    template <class T> static T GetJson(const std::string& key, T otherwise = {}) {
        try {
            return FromJson<T>(Get(key, ""));
        } catch (const std::runtime_error&) { return otherwise; }
    }
    template <class T> static void SetJson(const std::string& key, const T& value) {
        Set(key, ToJson(value));
    }

    static void Delete(const std::string& key);
    static std::vector<std::string> Keys();

    // Saves soon, usually in the background, instead of with the next regular save or on exit. Failures are
    // logged, and saving is tried again later.
    static void Save();

private:
    static const JsonValue* Find(const std::string& key);
    static void SetValue(const std::string& key, JsonValue value);
};

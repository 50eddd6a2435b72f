// Preferences: whole numbers, decimals, flags and texts that outlast the app, by text key.
#pragma once

#include "engine/base/Json.h"

class Preferences {
public:
    static bool Has(const std::string& key);
    // `otherwise` if nothing is there, or a value of another kind.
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

    template <class T> static void Set(const std::string& key, const T& value) { Put(key, {ToJson(value)}); }
    static void Set(const std::string& key, const char* value) { Set<std::string>(key, value); }

    // Records, lists and maps are kept as texts of JSON. Whatever cannot be read gives `otherwise`.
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

    // Also done regularly, and as the app ends. A failure is logged, and tried again at the next time.
    static void Save();

private:
    static const JsonValue* Find(const std::string& key);
    static void Put(const std::string& key, JsonValue value);
};

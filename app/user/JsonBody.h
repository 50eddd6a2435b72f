// JsonBody: builds the body of a request from its fields: {{"email", email}, {"pin", pin}}.
#pragma once

#include "engine/base/Json.h"

#include <initializer_list>
#include <optional>
#include <string>
#include <utility>
#include <vector>

class JsonBody {
public:
    struct Member {
        template <class T> Member(const char* n, const T& v) : name(n), value{ToJson(v)} {}
        const char* name;
        JsonValue value;
    };
    JsonBody(std::initializer_list<Member> list) {
        for (auto& [name, value] : list) Add(name, value);
    }
    template <class T> void Add(const std::string& name, const T& value) {
        members.emplace_back(name, JsonValue{ToJson(value)});
    }
    std::string Text() const { return ToJson(members); }

private:
    std::vector<std::pair<std::string, JsonValue>> members;
};

// For optional text: "" is sent as null.
inline std::optional<std::string> OrNull(const std::string& text) {
    return text.empty() ? std::nullopt : std::optional(text);
}

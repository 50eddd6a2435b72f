// JsonBody: the body of a request, written member by member.
#pragma once

#include "engine/base/Json.h"

class JsonBody {
public:
    template <class T> JsonBody& Add(const char* name, const T& value) {
        members.emplace_back(name, JsonValue{ToJson(value)});
        return *this;
    }
    // For a text that may be missing: "" goes out as null.
    JsonBody& AddOrNull(const char* name, const std::string& text) {
        return Add(name, text.empty() ? std::nullopt : std::optional(text));
    }
    std::string Text() const { return ToJson(members); }

private:
    std::vector<std::pair<std::string, JsonValue>> members;
};

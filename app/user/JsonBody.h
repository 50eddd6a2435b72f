// JsonBody: the body of a request, written member by member.
#pragma once

#include "engine/base/Json.h"

// A body that was sent or received, made safe for logs and reports: nobody can log in with it or learn who
// the family is, however broken the JSON is.
std::string Masked(std::string text);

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

// Reads and writes records, lists and maps as JSON, based on their field lists.
#pragma once

#include "engine/base/Fields.h"

#include <stdexcept>

// Invalid JSON.
class JsonSyntaxError : public std::runtime_error {
    using runtime_error::runtime_error;
};
// A value has the wrong type.
class JsonKindError : public std::runtime_error {
    using runtime_error::runtime_error;
};

enum class Nulls {
    Keep, // writing: absent members become null; reading: null clears a member
    Skip, // writing: absent members are left out; reading: null keeps the member's default
};

std::string WriteJson(const std::function<void(Archive&)>& visit, Nulls nulls);
void ReadJson(std::string_view text, const std::function<void(Archive&)>& visit, Nulls nulls);

// Compact, in declaration order.
template <class T> std::string ToJson(const T& value, Nulls nulls = Nulls::Keep) {
    return WriteJson([&](Archive& archive) { Field<T>::Visit(archive, const_cast<T&>(value)); }, nulls);
}
// Absent members keep their values.
template <class T> void FromJson(std::string_view text, T& value, Nulls nulls = Nulls::Keep) {
    ReadJson(text, [&](Archive& archive) { Field<T>::Visit(archive, value); }, nulls);
}
template <class T> T FromJson(std::string_view text, Nulls nulls = Nulls::Keep) {
    T value{};
    FromJson(text, value, nulls);
    return value;
}

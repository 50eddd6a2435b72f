// JSON texts of records, lists and maps, by the description of their fields.
#pragma once

#include "engine/base/Fields.h"

#include <stdexcept>

// The text is no JSON.
class JsonSyntaxError : public std::runtime_error {
    using runtime_error::runtime_error;
};
// A value is of another kind than its field.
class JsonKindError : public std::runtime_error {
    using runtime_error::runtime_error;
};

enum class Nulls {
    Keep, // writing: absent members stand as null; reading: null empties a member
    Skip, // writing: absent members are left out; reading: null leaves the member's default
};

std::string WriteJson(const std::function<void(Archive&)>& visit, Nulls nulls);
void ReadJson(std::string_view text, const std::function<void(Archive&)>& visit, Nulls nulls);

// Compact, members in declared order.
template <class T> std::string ToJson(const T& value, Nulls nulls = Nulls::Keep) {
    return WriteJson([&](Archive& archive) { Field<T>::Visit(archive, const_cast<T&>(value)); }, nulls);
}
// Reads into what is there: absent members keep their values.
template <class T> void FromJson(std::string_view text, T& value, Nulls nulls = Nulls::Keep) {
    ReadJson(text, [&](Archive& archive) { Field<T>::Visit(archive, value); }, nulls);
}
template <class T> T FromJson(std::string_view text, Nulls nulls = Nulls::Keep) {
    T value{};
    FromJson(text, value, nulls);
    return value;
}

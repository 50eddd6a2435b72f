#include "engine/base/Fields.h"

#include <charconv>

FieldNames::FieldNames(const char* commaSeparated) {
    for (std::string_view name : Split(commaSeparated, ',')) names.emplace_back(Trim(name));
}

void FieldNames::ExpectCount(size_t fields) const {
    if (names.size() != fields)
        throw std::logic_error("a record has " + std::to_string(fields) + " fields, but " +
                               std::to_string(names.size()) + " names, from '" + names.front() + "' on");
}

Kept* Archive::Find(const std::string& name) {
    Report("there is no object '" + name + "' here");
    return nullptr;
}

double ShortestDouble(float value) {
    char text[32];
    auto end = std::to_chars(text, text + sizeof text, value).ptr;
    double result = value;
    std::from_chars(text, end, result);
    return result;
}

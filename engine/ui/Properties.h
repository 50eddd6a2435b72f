// Properties: how each style property is named, read from a sheet, compared and animated.
#pragma once

#include "engine/ui/Style.h"

#include <array>
#include <string>

struct PropertyKind {
    std::string name; // as written in sheets
    void (*copy)(ElementStyle& to, const ElementStyle& from);
    bool (*equal)(const ElementStyle& a, const ElementStyle& b);
    // Mixes the two values into `shown`, which may be null. Returns false if they can't be mixed.
    bool (*mix)(ElementStyle* shown, const ElementStyle& from, const ElementStyle& to, float share);
    bool (*read)(ElementStyle& style, std::string_view text); // false if the text is invalid
};

const PropertyKind& KindOf(Property property);

// How labels, buttons and text fields lay out their text.
TextStyle ForLayout(const TextLook& look);

// Calls visit(Property) for each member.
void Each(const PropertySet& set, auto visit) {
    constexpr size_t Word = 64;
    for (size_t first = 0; first < set.size(); first += Word)
        for (uint64_t left = ((set >> first) & PropertySet(~0ull)).to_ullong(); left; left &= left - 1)
            visit(Property(first + size_t(std::countr_zero(left))));
}

// The properties that a name in a sheet refers to: one, several for "margin", or none if it's unknown.
PropertySet PropertiesNamed(std::string_view name);
PropertySet PropertiesNamed(std::initializer_list<std::string_view> names); // the properties of all the names

// Reads a declaration from a sheet, which may be a shorthand. Returns false if the value is invalid.
bool ReadDeclaration(std::string_view name, std::string_view text, PartialStyle& into);

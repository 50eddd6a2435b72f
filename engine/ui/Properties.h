// Properties: how each style property is named, read from a sheet, compared and animated.
#pragma once

#include "engine/ui/Style.h"

#include <array>
#include <string>

struct PropertyKind {
    std::string name; // in sheets
    void (*copy)(ElementStyle& to, const ElementStyle& from);
    bool (*equal)(const ElementStyle& a, const ElementStyle& b);
    // Writes what lies between the two; false if nothing does. Without a style to write to it only tells.
    bool (*mix)(ElementStyle* shown, const ElementStyle& from, const ElementStyle& to, float share);
    bool (*read)(ElementStyle& style, std::string_view text); // false if it says nothing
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

// The properties that a name in a sheet stands for: one, the several of "margin", or none if it is unknown.
PropertySet PropertiesNamed(std::string_view name);
PropertySet PropertiesNamed(std::initializer_list<std::string_view> names); // all of theirs

// Reads a declaration of a sheet, a shorthand too. False if the value says nothing to the property.
bool ReadDeclaration(std::string_view name, std::string_view text, PartialStyle& into);

// Properties: how each style property is named, read from a sheet, compared and animated.
#pragma once

#include "engine/ui/Style.h"

#include <array>
#include <string>

struct PropertyKind {
    std::string name; // as written in sheets
    void (*copy)(ElementStyle& to, const ElementStyle& from);
    bool (*equal)(const ElementStyle& a, const ElementStyle& b);
    bool (*canMix)(const ElementStyle& from, const ElementStyle& to);
    // Changes `shown` to a mix of the two values: `from` if the progress is 0, `to` if it's 1.
    void (*mix)(ElementStyle& shown, const ElementStyle& from, const ElementStyle& to, float progress);
    bool (*read)(ElementStyle& style, std::string_view text); // false if the text is invalid
};

const PropertyKind& KindOf(Property property);

// How labels, buttons and text fields lay out their text.
TextStyle ForLayout(const TextLook& look);

// Calls visit(Property) for each member.
void Each(const PropertySet& set, auto visit) {
    for (size_t i = 0; i < set.size(); ++i)
        if (set[i]) visit(Property(i));
}

// The properties that a name in a sheet refers to: one, several for "margin", or none if it's unknown.
PropertySet PropertiesNamed(std::string_view name);
PropertySet PropertiesNamed(std::initializer_list<std::string_view> names); // the properties of all the names

// Reads a declaration from a sheet, which may be a shorthand. Returns false if the value is invalid.
bool ReadDeclaration(std::string_view name, std::string_view text, PartialStyle& into);

// The tags in texts.
#pragma once

#include "engine/base/Vector.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// A part of a text that looks the same throughout.
struct TextRun {
    struct Look {
        bool bold = false, underlined = false;
        std::optional<Color> color;
        bool operator==(const Look&) const = default;
    };
    std::string_view text;
    Look look;
    float space = 0; // in place of a text, in points; below 0 it draws letters together
};

std::vector<TextRun> ParseMarkup(std::string_view text);

// Makes any text show as it stands, as names that users typed should.
std::string Literal(std::string_view text);

// Splits text at its markup tags, which TextLayout.h lists.
#pragma once

#include "engine/base/Vector.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// A stretch of text that has the same look throughout.
struct TextRun {
    struct Look {
        bool bold = false, underlined = false;
        std::optional<Color> color;
        bool operator==(const Look&) const = default;
    };
    std::string_view text;
    Look look;
    float space = 0; // a gap instead of text, in points; negative values move letters closer together
};

// The runs point into `text`, so it has to outlive them. A <br> becomes a run with a line break.
std::vector<TextRun> ParseMarkup(std::string_view text);

// Makes text appear exactly as written, tags included. For names typed by users, for example.
std::string Literal(std::string_view text);

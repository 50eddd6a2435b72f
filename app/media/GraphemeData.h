// GraphemeData: a letter or letter group as the child sees it, including its marks, and the markup for words
// and lines in books.
//
//     (sh)ip    a letter group that makes one sound
//     [the]     a sight word: read as a whole, over one bar
//     be{ll}    letters that share one bar, since they make one sound
//     ca*ke^    a vowel that says its own name (or a soft c or g), and an e that stays silent
#pragma once

#include "engine/base/Fields.h"

ENUM(GraphemeTopStyle, None, Long, Digraph, SilentE) // in markup: a*, (sh) and e^
ENUM(GraphemeBottomStyle, None,
     Fast,      // a dot: the sound can't be held
     Slow,      // a line: the sound can be held
     SightWord, // a bar below the whole word
     Coverup)   // for spaces and punctuation, which have no sound
ENUM(GraphemeTextColor, Default, Blue, Red)
ENUM(GraphemeTextSize, Small, Medium, Large, ExtraLarge)

struct GraphemeData {
    std::string letter;
    GraphemeTopStyle topStyle = GraphemeTopStyle::None;
    GraphemeBottomStyle bottomStyle = GraphemeBottomStyle::None;
    GraphemeTextColor color = GraphemeTextColor::Default;
    bool mergeBottomBarLeft = false; // connects its bar to the one on the left
    bool mergeBottomBarRight = false;
    FIELDS(letter, topStyle, bottomStyle, color, mergeBottomBarLeft, mergeBottomBarRight)

    GraphemeData WithBottomStyle(GraphemeBottomStyle style) const;
    bool operator==(const GraphemeData&) const = default;

    // Markup errors are logged, but no text is lost.
    static std::vector<GraphemeData> ParseGraphemesFromString(std::string_view input);
};

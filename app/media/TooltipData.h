// TooltipData: a small bubble that points to something in a lesson or book.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Kept.h"

class Element;

// Where a bubble's pointer is. "Double" stands for two pointers, with ExactWidth between them.
ENUM(TooltipCorner, TopLeft, TopRight, BottomLeft, BottomRight, Top, Bottom, Left, Right, BottomDouble,
     PunctuationBottomLeft, PunctuationBottomRight, PunctuationBottomDouble)

struct TooltipData {
    std::string TooltipText;
    Ref<Element> Target;
    TooltipCorner Corner = TooltipCorner::TopLeft;
    float ExactWidth = -1;            // -1 to fit the text
    std::string PunctuationCharacter; // the punctuation mark it explains
    int PunctuationFontSize = -1;     // -1 for the usual size
    float Rise = 0; // how many points to move it up, to avoid covering the words next to the mark

    bool IsPunctuationTooltip() const { // the corners for punctuation come last
        return Corner >= TooltipCorner::PunctuationBottomLeft;
    }
};

struct TooltipRequest {
    std::vector<TooltipData> tooltips;
    float delaySeconds = 0;
    bool showsAllAtOnce = false; // otherwise one after another
};

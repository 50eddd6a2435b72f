// TooltipData: one small bubble that points at something in a lesson or a book.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Kept.h"

class Element;

ENUM(TooltipCorner, TopLeft, TopRight, BottomLeft, BottomRight, Top, Bottom, Left, Right, BottomDouble,
     PunctuationBottomLeft, PunctuationBottomRight, PunctuationBottomDouble)

struct TooltipData {
    std::string TooltipText;
    Ref<Element> Target;
    TooltipCorner Corner = TooltipCorner::TopLeft; // where its pointer sits
    float ExactWidth = -1;                         // -1: as wide as its text
    std::string PunctuationCharacter;              // the mark that it explains
    int PunctuationFontSize = -1;                  // -1: as the bubble's text
    float Rise = 0; // in points: so much higher it hangs, clear of the words beside the mark

    bool IsPunctuationTooltip() const { return Corner >= TooltipCorner::PunctuationBottomLeft; }
};

struct TooltipRequest {
    std::vector<TooltipData> tooltips;
    float delaySeconds = 0;
    bool showsAllAtOnce = false; // or one after the other
};

// SoundSliderData: what one sound slider reveals under the finger.
#pragma once

#include "app/media/GraphemeData.h"

ENUM(SoundSliderType,
     Normal,          // letters fade in as the handle passes
     NoBottomMarkers, // the whole word is there from the start
     SightWord)       // the whole word over one bar

struct SoundSliderData {
    std::vector<GraphemeData> graphemeData;
    SoundSliderType type = SoundSliderType::Normal;
    bool HasTutorialHand = false;
    bool VariableWidth = false;
    std::vector<GraphemeData> GraphemeDataPrepend; // a prefix
    std::vector<GraphemeData> GraphemeDataAppend;  // a suffix

    // It leads over what is read; the outer marks of the text stand beside it.
    static SoundSliderData Of(const std::vector<GraphemeData>& text);
};

// SoundSliderData: what a sound slider reveals as the finger moves.
#pragma once

#include "app/media/GraphemeData.h"

ENUM(SoundSliderType,
     Normal,          // letters fade in as the handle passes them
     NoBottomMarkers, // the whole word is visible from the start
     SightWord)       // the whole word shares one bar

struct SoundSliderData {
    std::vector<GraphemeData> graphemeData;
    SoundSliderType type = SoundSliderType::Normal;
    bool HasTutorialHand = false;
    bool VariableWidth = false; // each letter keeps its own width
    // Punctuation before and after the slider, where the handle doesn't reach.
    std::vector<GraphemeData> GraphemeDataPrepend;
    std::vector<GraphemeData> GraphemeDataAppend;

    // The slider spans the text from the first letter to the last. Punctuation outside is shown beside it.
    static SoundSliderData Of(const std::vector<GraphemeData>& text);
};

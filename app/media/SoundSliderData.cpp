#include "app/media/SoundSliderData.h"

#include <algorithm>

SoundSliderData SoundSliderData::Of(const std::vector<GraphemeData>& text) {
    // Punctuation and spaces are covered up.
    auto isLetter = [](const GraphemeData& grapheme) {
        return grapheme.bottomStyle != GraphemeBottomStyle::Coverup;
    };
    const auto lettersBegin = std::ranges::find_if(text, isLetter);
    auto lettersEnd = text.end();
    while (lettersEnd != lettersBegin && !isLetter(*(lettersEnd - 1))) --lettersEnd;
    return {.graphemeData = {lettersBegin, lettersEnd},
            .GraphemeDataPrepend = {text.begin(), lettersBegin},
            .GraphemeDataAppend = {lettersEnd, text.end()}};
}

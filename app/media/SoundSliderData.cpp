#include "app/media/SoundSliderData.h"

#include <algorithm>

SoundSliderData SoundSliderData::Of(const std::vector<GraphemeData>& text) {
    auto isRead = [](const GraphemeData& each) { return each.bottomStyle != GraphemeBottomStyle::Coverup; };
    const auto first = std::ranges::find_if(text, isRead);
    auto last = text.end();
    while (last != first && !isRead(*(last - 1))) --last;
    return {.graphemeData = {first, last},
            .GraphemeDataPrepend = {text.begin(), first},
            .GraphemeDataAppend = {last, text.end()}};
}

#include "app/media/SoundSliderData.h"

#include <algorithm>

SoundSliderData SoundSliderData::Of(const std::vector<GraphemeData>& text) {
    auto isRead = [](const GraphemeData& letter) {
        return letter.bottomStyle != GraphemeBottomStyle::Coverup;
    };
    const auto readBegin = std::ranges::find_if(text, isRead);
    auto readEnd = text.end();
    while (readEnd != readBegin && !isRead(*(readEnd - 1))) --readEnd;
    return {.graphemeData = {readBegin, readEnd},
            .GraphemeDataPrepend = {text.begin(), readBegin},
            .GraphemeDataAppend = {readEnd, text.end()}};
}

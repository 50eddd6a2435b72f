// ActivityTapSoundMultipleView: up to four pictures that say their names when tapped. In an introduction they
// can't be tapped, since a grown-up names them.
#pragma once

#include "app/curriculum/ActivityDataTapSoundMultiple.h"
#include "app/lessons/ActivityView.h"

#include <array>
#include <map>

class ActivityTapSoundMultipleView : public TypedActivityView<ActivityDataTapSoundMultiple> {
public:
    using TypedActivityView::TypedActivityView;

private:
    static constexpr size_t MaxImageCount = 4;

    void OnDataUpdated() override;
    void ShowImage(size_t index);
    void MakeTappable(size_t index);
    // Returns how long the finger was on the picture, or 0 if it has already left.
    double EndPress(size_t index, int finger);

    std::array<Ref<Element>, MaxImageCount> imageElements;
    std::array<std::map<int, double>, MaxImageCount> pressStartTimes; // by finger
};

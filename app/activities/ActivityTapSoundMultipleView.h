// ActivityTapSoundMultipleView: up to four pictures that say their names when tapped. In an introduction they
// are only looked at, while a grown-up names them.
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
    void LetTap(size_t index);
    double EndPress(size_t index, int finger); // tells for how long that finger has pressed it

    std::array<Ref<Element>, MaxImageCount> imageElements;
    std::array<std::map<int, double>, MaxImageCount> presses; // by finger, since when
};

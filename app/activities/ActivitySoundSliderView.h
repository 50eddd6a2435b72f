// ActivitySoundSliderView: sounds and words to slide along.
#pragma once

#include "app/curriculum/ActivityDataSlider.h"
#include "app/lessons/ActivityView.h"
#include "app/media/SoundSliderView.h"

class ActivitySoundSliderView : public TypedActivityView<ActivityDataSlider> {
public:
    using TypedActivityView::TypedActivityView;
    void AddTooltips(TooltipType type, const std::vector<std::string>& texts) override;

private:
    void OnDataUpdated() override;
    void PointAtSliders(const std::vector<std::string>& texts);
    void DismissTooltipsOnMove();

    std::vector<Held<SoundSliderView>> sliders;
};

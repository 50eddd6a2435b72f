// ActivityTapSoundView: a text with sounds to tap.
#pragma once

#include "app/activities/ActivityTextboxView.h"

class ActivityTapSoundView : public ActivityTextboxView {
public:
    using ActivityTextboxView::ActivityTextboxView;
    void AddTooltips(TooltipType type, const std::vector<std::string>& texts) override;

private:
    void OnDataUpdated() override;
};

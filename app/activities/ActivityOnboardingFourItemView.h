// ActivityOnboardingFourItemView: four things for the grown-up to know, each with a title and a picture.
#pragma once

#include "app/curriculum/ActivityDataOnboardingFourItem.h"
#include "app/lessons/ActivityView.h"

class ActivityOnboardingFourItemView : public TypedActivityView<ActivityDataOnboardingFourItem> {
public:
    using TypedActivityView::TypedActivityView;

private:
    void OnDataUpdated() override;
};

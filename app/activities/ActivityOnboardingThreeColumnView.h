// ActivityOnboardingThreeColumnView: three things for the grown-up to know, each with a picture.
#pragma once

#include "app/curriculum/ActivityDataOnboardingThreeColumn.h"
#include "app/lessons/ActivityView.h"

class ActivityOnboardingThreeColumnView : public TypedActivityView<ActivityDataOnboardingThreeColumn> {
public:
    using TypedActivityView::TypedActivityView;

private:
    void OnDataUpdated() override;
};

// ActivityOnboardingTwoColumnView: a text for the grown-up, beside a picture.
#pragma once

#include "app/curriculum/ActivityDataOnboardingTwoColumn.h"
#include "app/lessons/ActivityView.h"

class ActivityOnboardingTwoColumnView : public TypedActivityView<ActivityDataOnboardingTwoColumn> {
public:
    using TypedActivityView::TypedActivityView;

private:
    void OnDataUpdated() override;
};

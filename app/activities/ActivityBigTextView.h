// ActivityBigTextView: letters and words, shown as large as possible.
#pragma once

#include "app/curriculum/ActivityDataBigText.h"
#include "app/lessons/ActivityView.h"

class ActivityBigTextView : public TypedActivityView<ActivityDataBigText> {
public:
    using TypedActivityView::TypedActivityView;
    void AddTooltips(TooltipType type, const std::vector<std::string>& texts) override;

private:
    void OnDataUpdated() override;
    void Fit(Vector2 available);
};

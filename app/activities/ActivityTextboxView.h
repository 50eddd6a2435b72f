// ActivityTextboxView: a page that is a single text with sound buttons.
#pragma once

#include "app/curriculum/ActivityDataTextbox.h"
#include "app/lessons/ActivityView.h"
#include "app/media/Textbox.h"

class ActivityTextboxView : public TypedActivityView<ActivityDataTextbox> {
public:
    using TypedActivityView::TypedActivityView;
    void AddTooltips(TooltipType type, const std::vector<std::string>& texts) override;

protected:
    void SetVisualElements() override;
    void OnDataUpdated() override;

    Held<::Textbox> Textbox;
};

#include "app/activities/ActivityTapSoundView.h"

#include "app/lessons/ActivityViews.h"
#include "app/media/GrownupInstructionsView.h"

ACTIVITY_VIEW(ActivityTapSoundView, TapSound)

void ActivityTapSoundView::OnDataUpdated() {
    ActivityTextboxView::OnDataUpdated();
    Textbox->SetExtraPadding(true);
}

void ActivityTapSoundView::AddTooltips(TooltipType type, const std::vector<std::string>& texts) {
    if (type == TooltipType::KeepInMind && HasTexts(type, texts, 1))
        AddTooltip(texts[0], GrownupInstructions->TooltipAnchorHintText(), TooltipCorner::BottomLeft);
}

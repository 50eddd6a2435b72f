#include "app/activities/ActivityTextboxView.h"

static constexpr float MinWidth = 520, Height = 180;

void ActivityTextboxView::SetVisualElements() { Textbox = Make<::Textbox>(TopElement->Q("Textbox")); }

void ActivityTextboxView::OnDataUpdated() {
    ScaleToFit(MinWidth, Height);
    Textbox->Clear();
    Textbox->BuildTextbox(Data().ParsedText());
}

void ActivityTextboxView::AddTooltips(TooltipType type, const std::vector<std::string>& texts) {
    if (type == TooltipType::OnlySpokenOutLoud && HasTexts(type, texts, 1))
        AddTooltip(texts[0], TopElement->Q("TextboxTooltipAnchorTopRight"), TooltipCorner::BottomLeft);
}

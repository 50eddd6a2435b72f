#include "app/activities/ActivityTextboxView.h"

void ActivityTextboxView::SetVisualElements() { Textbox = Make<::Textbox>(TopElement->Q("Textbox")); }

void ActivityTextboxView::OnDataUpdated() {
    Textbox->Clear();
    Textbox->BuildTextbox(Data().ParsedText());
}

void ActivityTextboxView::AddTooltips(TooltipType type, const std::vector<std::string>& texts) {
    if (type == TooltipType::OnlySpokenOutLoud && HasTexts(type, texts, 1))
        AddTooltip(texts[0], TopElement->Q("TextboxTooltipAnchorTopRight"), TooltipCorner::BottomLeft);
}

#include "app/activities/ActivityBigTextView.h"

#include "app/lessons/ActivityViews.h"
#include "app/media/GraphemeView.h"
#include "app/media/GrownupInstructionsView.h"
#include "app/media/LessonUserData.h"
#include "app/media/LineFit.h"
#include "engine/ui/InlineStyle.h"

ACTIVITY_VIEW(ActivityBigTextView, GraphemeDisplay)

static constexpr Vector2 WordMargins{56, 12};

void ActivityBigTextView::OnDataUpdated() {
    Ref<Element> container = TopElement->Q("GraphemeContainer");
    for (auto& word : Data().words) {
        Ref<Element> row = container->Add<Element>();
        row->AddClass("grapheme__container");
        for (const GraphemeData& grapheme : word) GraphemeView::AddTo(row, grapheme, GraphemeTextSize::Large);
    }
    TopElement->AddClass("activity__stage");
    TopElement->Parent()->On<GeometryChanged>(*this,
                                              [this](GeometryChanged& event) { Fit(event.box.Size()); });
}

void ActivityBigTextView::Fit(Vector2 available) {
    LineFit fit{.minScaleOnOneLine = 1}; // prefers one line if the words keep at least their normal size
    for (auto& word : TopElement->Q("GraphemeContainer")->Children())
        fit.sizes.push_back(word->Box().Size() + WordMargins);
    const float scale = fit.ScaleFor(available);
    TopElement->Style().scale = scale;
    // Without this width, the lines would be filled up one by one, and the last one could be nearly empty.
    const float widthForEvenLines = fit.NarrowestWidth(available.x / scale);
    TopElement->Style().width = widthForEvenLines + 1; // one point more, since rounding could add a line
}

void ActivityBigTextView::AddTooltips(TooltipType type, const std::vector<std::string>& texts) {
    const GrownupInstructionsView& instructions = *GrownupInstructions;
    if (type == TooltipType::GrownupDoesThis && HasTexts(type, texts, 1))
        AddTooltip(texts[0], instructions.TooltipAnchorInstructionText(), TooltipCorner::TopLeft);
    if (type == TooltipType::YouSayChildAnswers && HasTexts(type, texts, 2)) {
        const std::string &youSay = texts[0], &childAnswers = texts[1];
        AddTooltip(youSay, instructions.TooltipAnchorTextboxBottomLeft(), TooltipCorner::TopRight);
        AddTooltip(Data().UserData->Personalize(childAnswers), instructions.TooltipAnchorTextboxBottomRight(),
                   TooltipCorner::TopLeft);
        ShowTooltipsSimultaneously = true;
    }
}

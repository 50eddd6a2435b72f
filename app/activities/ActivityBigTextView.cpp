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
    LineFit words{.minScaleOnOneLine = 1};
    for (auto& word : TopElement->Q("GraphemeContainer")->Children())
        words.sizes.push_back(word->Box().Size() + WordMargins);
    const float scale = words.ScaleFor(available);
    TopElement->Style().scale = scale;
    // One point more than needed, so that rounding never adds a line.
    TopElement->Style().width = words.NarrowestWidth(available.x / scale) + 1;
}

void ActivityBigTextView::AddTooltips(TooltipType type, const std::vector<std::string>& texts) {
    const GrownupInstructionsView& bars = *GrownupInstructions;
    if (type == TooltipType::GrownupDoesThis && HasTexts(type, texts, 1))
        AddTooltip(texts[0], bars.TooltipAnchorInstructionText(), TooltipCorner::TopLeft);
    if (type == TooltipType::YouSayChildAnswers && HasTexts(type, texts, 2)) {
        AddTooltip(texts[0], bars.TooltipAnchorTextboxBottomLeft(), TooltipCorner::TopRight);
        AddTooltip(Data().UserData->Personalize(texts[1]), bars.TooltipAnchorTextboxBottomRight(),
                   TooltipCorner::TopLeft);
        ShowTooltipsSimultaneously = true;
    }
}

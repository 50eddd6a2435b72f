#include "app/activities/ActivityBigTextView.h"

#include "app/lessons/ActivityViews.h"

ACTIVITY_VIEW(ActivityBigTextView, GraphemeDisplay)

void ActivityBigTextView::OnDataUpdated() {
    Ref<Element> container = TopElement->Q("GraphemeContainer");
    for (auto& word : Data().words) {
        Ref<Element> row = container->Add<Element>();
        row->AddClass("grapheme__container");
        for (const GraphemeData& grapheme : word) {
            auto& view = graphemes.emplace_back(GraphemeView::Instantiate());
            view->SetGraphemeStyles(grapheme);
            view->SetGraphemeSize(GraphemeTextSize::Large);
            row->Add(view->Top());
        }
    }
}

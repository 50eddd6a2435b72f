#include "app/media/FakeVideoPlayerSegmentView.h"

#include "engine/ui/LayoutTemplate.h"

Held<Element> FakeVideoPlayerSegmentView::NewElement() {
    return Resources::Load<LayoutTemplate>("Layouts/Components/FakeVideoPlayerSegment")->Instantiate();
}

void FakeVideoPlayerSegmentView::SetData(const std::vector<GraphemeData>& graphemes,
                                         const Timing& newTiming) {
    timing = newTiming;
    SetGraphemes(graphemes);
}

Tween FakeVideoPlayerSegmentView::Timer() {
    return Tweens::Between(0.f, 1.f, [](float) {}, timing.duration).SetId(FakeVideoTweenId).SetOwner(*this);
}

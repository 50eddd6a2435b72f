#include "app/media/FakeVideoPlayerSegmentView.h"

#include "engine/ui/LayoutTemplate.h"

Held<Element> FakeVideoPlayerSegmentView::NewElement() {
    return Resources::Load<LayoutTemplate>("Layouts/Components/FakeVideoPlayerSegment")->Instantiate();
}

void FakeVideoPlayerSegmentView::SetData(const std::vector<GraphemeData>& graphemes, float animationDuration,
                                         float animationDelay, float animationSpeedUpTime, bool speaks) {
    AnimationDuration = animationDuration;
    AnimationDelay = animationDelay;
    AnimationSpeedUpTime = animationSpeedUpTime;
    Speaks = speaks;
    SetGraphemes(graphemes);
}

Tween FakeVideoPlayerSegmentView::Timer() {
    return Tweens::Between(0.f, 1.f, [](float) {}, AnimationDuration).SetId(FakeVideoTweenId).SetOwner(*this);
}

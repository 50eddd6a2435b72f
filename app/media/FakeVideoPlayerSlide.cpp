#include "app/media/FakeVideoPlayerSlide.h"

#include "app/media/LineFit.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/LayoutTemplate.h"

Held<FakeVideoPlayerSlide> FakeVideoPlayerSlide::Instantiate(bool hideOnAwake) {
    auto element = Resources::Load<LayoutTemplate>("Layouts/Components/FakeVideoPlayerSlide")->Instantiate();
    element->AddClass("grow-1");
    element->AddClass("video-player__fake-video-room");
    return Make<FakeVideoPlayerSlide>(element, hideOnAwake);
}

void FakeVideoPlayerSlide::RegisterButtonCallbacks() {
    TopElement->On<GeometryChanged>(*this, [this](GeometryChanged&) { Fit(); });
}

void FakeVideoPlayerSlide::Fit() {
    const Rect room = TopElement->ContentBox();
    LineFit segments{.leastOnOneLine = 1};
    for (auto& segment : container->Children()) segments.sizes.push_back(segment->Box().Size());
    const float scale = segments.ScaleFor(room.Size());
    container->Style().scale = scale;
    container->Style().width = room.width / scale;
}

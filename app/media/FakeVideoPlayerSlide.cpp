#include "app/media/FakeVideoPlayerSlide.h"

#include "app/media/LineFit.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/LayoutTemplate.h"

Held<FakeVideoPlayerSlide> FakeVideoPlayerSlide::Instantiate(bool isStill) {
    auto element = Resources::Load<LayoutTemplate>("Layouts/Components/FakeVideoPlayerSlide")->Instantiate();
    element->AddClass("grow-1");
    element->AddClass("video-player__fake-video-room");
    return Make<FakeVideoPlayerSlide>(element, isStill);
}

void FakeVideoPlayerSlide::RegisterButtonCallbacks() {
    TopElement->On<GeometryChanged>(*this, [this](GeometryChanged&) { Fit(); });
}

// A slide show grows from its card until it fills the page. Its slides are laid out for their final size from
// the start, and scaled down until they have reached it. Only a still slide stays on the card.
void FakeVideoPlayerSlide::Fit() {
    const Vector2 currentSize = TopElement->ContentBox().Size();
    const Vector2 pageSize = TopElement->PanelRoot()->Box().Size();
    const Vector2 slideShowSize = TopElement->Parent()->Box().Size();
    const Vector2 remainingGrowth = pageSize - slideShowSize; // of the slide show, and also of this slide
    const Vector2 finalSize = isStill ? currentSize : currentSize + remainingGrowth;

    LineFit segments{.minScaleOnOneLine = 1};
    for (auto& segment : container->Children()) segments.sizes.push_back(segment->Box().Size());
    const float finalScale = segments.ScaleFor(finalSize);
    // At its final scale, the container fills the slide's final width. Until the slide has grown that wide,
    // the scale is smaller in proportion.
    container->Style().width = finalSize.x / finalScale;
    container->Style().scale = finalScale * currentSize.x / finalSize.x;
}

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

// The slide show grows from its card to fill the page. Its slides are laid out for the full page from the
// start and scaled to match.
void FakeVideoPlayerSlide::Fit() {
    const Vector2 currentSize = TopElement->ContentBox().Size();
    // How much the slide show still has to grow.
    const Vector2 growth = TopElement->PanelRoot()->Box().Size() - TopElement->Parent()->Box().Size();
    const Vector2 finalSize = isStill ? currentSize : currentSize + growth;

    LineFit segments{.minScaleOnOneLine = 1};
    for (auto& segment : container->Children()) segments.sizes.push_back(segment->Box().Size());
    const float finalScale = segments.ScaleFor(finalSize);
    container->Style().scale = finalScale * currentSize.x / finalSize.x;
    container->Style().width = finalSize.x / finalScale;
}

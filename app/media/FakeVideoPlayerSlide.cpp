#include "app/media/FakeVideoPlayerSlide.h"

#include "engine/ui/LayoutTemplate.h"

Held<FakeVideoPlayerSlide> FakeVideoPlayerSlide::Instantiate(bool hideOnAwake) {
    auto element = Resources::Load<LayoutTemplate>("Layouts/Components/FakeVideoPlayerSlide")->Instantiate();
    element->AddClass("grow-1");
    return Make<FakeVideoPlayerSlide>(element, hideOnAwake);
}

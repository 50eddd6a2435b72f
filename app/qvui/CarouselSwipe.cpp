#include "app/qvui/CarouselSwipe.h"

#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/StyleClassConsts.h"
#include "engine/ui/InlineStyle.h"

void CarouselSwipe::Initialize() {
    slides->On<PointerDown>(*this, [this](PointerDown& event) { Start(event); });
    slides->On<PointerMove>(*this, [this](PointerMove& event) { Move(event); });
    slides->On<PointerUp>(*this, [this](PointerUp& event) { Finish(event); });
    slides->On<CaptureLost>(*this, [this](CaptureLost& event) {
        if (finger != event.pointer) return;
        finger.reset();
        slides->RemoveClass(StyleClassConsts::CarouselNoTransition);
        slides->Style().translate.Unset();
    });
}

float CarouselSwipe::PixelsRequiredToSwipe() { return DeviceOrientationUtility::IsLandscape() ? 60 : 100; }

void CarouselSwipe::Start(const PointerDown& event) {
    if (finger) return;
    finger = event.pointer;
    start = event.position.x;
    slides->CapturePointer(event.pointer);
    slides->AddClass(StyleClassConsts::CarouselNoTransition); // the slides stay under the finger
}

void CarouselSwipe::Move(const PointerMove& event) {
    if (finger != event.pointer) return;
    const float way = event.position.x - start;
    if (std::abs(way) > PixelsRequiredToSwipe()) slides->TakePointer(event.pointer);
    const auto [index, total] = GetPlace();
    const float widths = way / slides->Box().width;
    const float place = std::clamp(widths - float(index), float(1 - total), 0.f);
    slides->Style().translate = Translation{Length::Percent(place * 100), 0};
}

void CarouselSwipe::Finish(const PointerUp& event) {
    if (finger != event.pointer) return;
    slides->ReleasePointer(event.pointer);
    const float way = event.position.x - start;
    if (std::abs(way) > PixelsRequiredToSwipe()) Swiped(way < 0);
}

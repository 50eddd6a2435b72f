#include "app/qvui/CarouselSwipe.h"

#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/StyleClassConsts.h"
#include "engine/ui/InlineStyle.h"

void CarouselSwipe::Initialize() {
    // Handled before the slides get the event, since a slide that's leaving stops it.
    slides->On<PointerDown>(*this, [this](PointerDown& event) { Start(event); }, Phase::Down);
    slides->On<PointerMove>(*this, [this](PointerMove& event) { Move(event); });
    slides->On<PointerUp>(*this, [this](PointerUp& event) { Finish(event); });
    slides->On<CaptureLost>(*this, [this](CaptureLost& event) { LetGo(event); });
}

float CarouselSwipe::PixelsRequiredToSwipe() { return DeviceOrientationUtility::IsLandscape() ? 60 : 100; }

void CarouselSwipe::Start(const PointerDown& event) {
    fingers.AddAndLeadIfFirst(event.pointer, event.position);
    slides->CapturePointer(event.pointer);
}

void CarouselSwipe::Move(const PointerMove& event) {
    if (!fingers.Follow(event.pointer, event.position)) return;
    const float movement = fingers.LeaderMovement().x;
    if (std::abs(movement) > PixelsRequiredToSwipe()) slides->StealPointer(event.pointer);
    const auto [index, total] = GetPosition();
    const float draggedSlides = movement / slides->Box().width;
    // In slides: 0 shows the first one, and -1 the second.
    const float offset = std::clamp(draggedSlides - float(index), float(1 - total), 0.f);
    slides->AddClass(StyleClassConsts::CarouselNoTransition); // keeps the slides under the finger
    slides->Style().translate = Translation{Length::Percent(offset * 100), 0};
}

void CarouselSwipe::Finish(const PointerUp& event) {
    const float movement = event.pointer == fingers.Leader() ? fingers.LeaderMovement().x : 0;
    slides->ReleasePointer(event.pointer); // calls LetGo, which forgets the finger's movement
    if (std::abs(movement) > PixelsRequiredToSwipe()) Swiped(movement < 0);
}

void CarouselSwipe::LetGo(const CaptureLost& event) {
    const bool wasLeader = event.pointer == fingers.Leader();
    fingers.Remove(event.pointer);
    if (!wasLeader) return;
    slides->RemoveClass(StyleClassConsts::CarouselNoTransition);
    slides->Style().translate.Unset();
}

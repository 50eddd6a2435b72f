// CarouselSwipe: lets a finger drag the slides of a carousel.
//
//     swipe = Make<CarouselSwipe>(CarouselItemContainer, [this] {
//         return CarouselSwipe::Position{CurrentSlideIndex(), TotalSlides()};
//     });
#pragma once

#include "engine/input/DragFingers.h"
#include "engine/ui/Panel.h"

class CarouselSwipe : public Kept {
public:
    struct Position { // the slide in view
        int index, total;
    };

    CarouselSwipe(Ref<Element> slides, std::function<Position()> getPosition)
        : slides(slides), GetPosition(std::move(getPosition)) {}

    // Raised when a finger lifts after more than a small movement: true for forward, false for back. The
    // carousel's owner then shows the other slide.
    Event<bool> Swiped;

protected:
    void Initialize() override;

private:
    void Start(const PointerDown& event);
    void Move(const PointerMove& event);
    void Finish(const PointerUp& event);
    void LetGo(const CaptureLost& event);
    static float PixelsRequiredToSwipe();

    const Ref<Element> slides;
    const std::function<Position()> GetPosition;
    DragFingers fingers{[this](Vector2 movement) { return slides->GetPanel()->InSlips(movement); }};
};

// CarouselSwipe: lets a finger push the slides of a carousel along.
//
//     swipe = Make<CarouselSwipe>(CarouselItemContainer, [this] {
//         return CarouselSwipe::Place{CurrentSlideIndex(), TotalSlides()};
//     });
#pragma once

#include "engine/input/DragFingers.h"
#include "engine/ui/Panel.h"

class CarouselSwipe : public Kept {
public:
    struct Place { // of the slide in view
        int index, total;
    };

    CarouselSwipe(Ref<Element> slides, std::function<Place()> place)
        : slides(slides), GetPlace(std::move(place)) {}

    Event<bool> Swiped; // true: forward, false: back. A short way is no swipe

protected:
    void Initialize() override;

private:
    void Start(const PointerDown& event);
    void Move(const PointerMove& event);
    void Finish(const PointerUp& event);
    void LetGo(const CaptureLost& event);
    static float PixelsRequiredToSwipe();

    const Ref<Element> slides;
    const std::function<Place()> GetPlace;
    DragFingers fingers{[this](Vector2 way) { return slides->GetPanel()->InSlips(way); }};
};

// FakeVideoPlayerSlide: one slide of a slide show. Its segments are as large as the available space allows.
#pragma once

#include "app/qvui/StyleClassConsts.h"
#include "app/qvui/UIView.h"

class FakeVideoPlayerSlide : public UIView {
public:
    FakeVideoPlayerSlide(Held<Element> topElement, bool isStill)
        : UIView(std::move(topElement), /*hideOnAwake*/ !isStill), isStill(isStill) {}
    static Held<FakeVideoPlayerSlide> Instantiate(bool isStill);

    void Add(const Ref<Element>& segment) {
        segment->AddClass(StyleClassConsts::DontShrink); // Fit needs its natural size
        container->Add(segment);
    }
    void AddContainsSoundSlidersClass() {
        TopElement->AddClass("video-player__fake-video-room--sound-slider");
        container->AddClass("video-player__fake-video-slide--sound-slider");
    }

protected:
    void SetVisualElements() override { container = TopElement->Q("SlideContainer"); }
    void RegisterButtonCallbacks() override;

private:
    void Fit();

    const bool isStill; // the slide is a picture on the card that opens the show, so it never grows
    Ref<Element> container;
};

// SlideUnlock: confirms something once its slider is pushed to the end; let go before, it slides back.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

class Slider;

class SlideUnlock : public UIView {
public:
    using UIView::UIView;

    Event<> OnSlideUnlockComplete; // half a second after the end is reached
    void ResetSlider();

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void FollowValue(float value);
    void SlideBack();
    Task<> Complete();

    Ref<Slider> slider; // from 0 to 100
    bool isComplete = false;
    Tween movement;
};

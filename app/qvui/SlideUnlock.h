// SlideUnlock: confirms something when its slider is pushed to the end. If let go earlier, it slides back.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

class Slider;

class SlideUnlock : public UIView {
public:
    using UIView::UIView;

    Event<> OnSlideUnlockComplete; // raised half a second after the slider reaches the end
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

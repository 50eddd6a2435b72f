// TappableView: a card that gives a little when pressed. It counts as tapped if the finger lifts on it, even
// after leaving it, unless a surrounding ScrollView has scrolled.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

class TappableView : public UIView {
public:
    static constexpr float DefaultPressedScale = 0.95f, DefaultPressedTranslate = 0; // in points, downwards

    explicit TappableView(Held<Element> topElement, bool hideOnAwake = false,
                          float pressedScale = DefaultPressedScale,
                          float pressedTranslate = DefaultPressedTranslate);

protected:
    // Overrides must call TappableView::RegisterButtonCallbacks() first.
    void RegisterButtonCallbacks() override;
    virtual Ref<Element> AnimationTarget() const { return TopElement; }
    virtual void OnTapped(const PointerUp& event) = 0; // may destroy this view

private:
    void Press(const PointerDown& event);
    void Lift(const PointerUp& event);
    void AnimatePress(float newProgress, double seconds, Ease ease);

    const float pressedScale, pressedTranslate;
    float progress = 0; // 1 when fully pressed
    std::optional<int> finger;
    Tween movement;
};

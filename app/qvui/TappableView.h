// TappableView: a card that gives way under the finger and is tapped if the finger lifts on it, wherever it
// was in between, unless a ScrollView around it has scrolled.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

class TappableView : public UIView {
public:
    static constexpr float DefaultPressedScale = 0.95f, DefaultPressedTranslate = 0; // points downwards

    explicit TappableView(Held<Element> topElement, bool hideOnAwake = false,
                          float pressedScale = DefaultPressedScale,
                          float pressedTranslate = DefaultPressedTranslate);

protected:
    // Begin with TappableView::RegisterButtonCallbacks().
    void RegisterButtonCallbacks() override;
    virtual Ref<Element> AnimationTarget() const { return TopElement; }
    virtual void OnTapped(const PointerUp& event) = 0; // may end this view

private:
    void Press(const PointerDown& event);
    void Lift(const PointerUp& event);
    void MoveTo(float progress, double seconds, Ease ease);

    const float pressedScale, pressedTranslate;
    float progress = 0; // 1 when it is fully pressed
    std::optional<int> finger;
    Tween movement;
};

// RuzuButtonView: the corner of the map in which Ruzu stands. She comes up from below and goes down there.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

class RuzuButtonView : public UIView {
public:
    using UIView::UIView;

    // Both tasks end when Ruzu has come or gone, or when another call has taken over.
    Task<> RevealButtonAsync();
    Task<> HideAsync();
    void ShowInstant();
    void HideInstant();
    bool IsVisible() const { return isVisible; } // or on her way up

    void IgnoreClicksFor(double seconds);

protected:
    void RegisterButtonCallbacks() override;

private:
    void Place(Vector2 position);

    Tween movement;
    bool isVisible = false;
    double ignoresClicksUntil = 0;
};

// RuzuButtonView: Ruzu's corner of the map. She comes up from below and goes back down.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

class RuzuButtonView : public UIView {
public:
    using UIView::UIView;

    // Both tasks end when Ruzu has appeared or disappeared, or when another call takes over.
    Task<> RevealButtonAsync();
    Task<> HideAsync();
    void ShowInstant();
    void HideInstant();
    bool IsVisible() const { return isVisible; } // also true while Ruzu is coming up

    void IgnoreClicksFor(double seconds); // lets Ruzu bring out new cards without being interrupted

protected:
    void RegisterButtonCallbacks() override;

private:
    void SetPosition(Vector2 position);

    Tween movement;
    bool isVisible = false;
    double clicksIgnoredUntil = 0;
};

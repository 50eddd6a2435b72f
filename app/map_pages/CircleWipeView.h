// CircleWipeView: a disc that grows from the tapped point until it covers the screen, then fades to reveal
// the page behind it.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

class CircleWipeView : public UIView {
public:
    using UIView::UIView;

    // A new wipe replaces the current one, whose callback is dropped.
    void PlayCircleWipe(Vector2 screenPosition, Color backgroundColor, std::function<void()> onCoverComplete);
    void Hide() override; // ends the wipe

private:
    Tween wipe;
};

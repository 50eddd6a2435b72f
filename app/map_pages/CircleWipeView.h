// CircleWipeView: a disc that grows from the tapped point until it covers the screen, and then fades away
// from what has been laid out behind it.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

class CircleWipeView : public UIView {
public:
    using UIView::UIView;

    // A new wipe takes the place of one on its way, whose callback is forgotten.
    void PlayCircleWipe(Vector2 screenPosition, Color backgroundColor, std::function<void()> onCoverComplete);
    void Hide() override; // ends it

private:
    Tween wipe;
};

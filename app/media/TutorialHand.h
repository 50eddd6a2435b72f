// TutorialHand: a hand that shows where to put your finger and how to move it.
#pragma once

#include "app/qvui/UIView.h"

class TutorialHand : public UIView {
public:
    using UIView::UIView;
    static Held<TutorialHand> Instantiate(bool hideOnAwake = false);

    // In points, relative to its position in the layout.
    void SetTranslate(Vector2 points);
    void SetTranslateX(float x) { SetTranslate({x, Translate().y}); }
    void SetTranslateY(float y) { SetTranslate({Translate().x, y}); }
    Vector2 Translate() const;
    void SetScale(float scale);
    float Scale() const;
    void SetOpacity(float opacity);
    float Opacity() const;
};

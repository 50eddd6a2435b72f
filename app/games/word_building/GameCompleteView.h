// GameCompleteView: the page shown after a level is won. It drops in from above, with the two characters who
// made it across.
#pragma once

#include "app/qvui/UIView.h"

class GameCompleteView : public UIView {
public:
    explicit GameCompleteView(Held<Element> topElement) : UIView(std::move(topElement), true) {}

    Task<> ShowAnimation(int levelNumber);
    void Hide() override;

protected:
    void RegisterButtonCallbacks() override;

private:
    void SetButtonsEnabled(bool on);
    void SetInView(bool on);
};

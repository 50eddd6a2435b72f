// GameCompleteView: the page after a level that was won. It comes from above, with the two who made it
// across.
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
    void SetArrived(bool on);
};

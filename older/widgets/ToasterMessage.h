// ToasterMessage: a banner that slides up from the bottom of the screen, and down again after a while.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Script.h"

class ToasterMessage : public Script {
public:
    void SetMessage(const std::string& message, bool showCheckmark);
    Task<> Show(int showTimeMs); // if the time is 0, stays until Hide
    void Hide();
    bool IsShown() const { return isShown; } // true until the banner has left the screen

    void Fields(Archive& archive) override;

private:
    Tween MoveTo(float y);

    Ref<CanvasText> messageText;
    Ref<CanvasImage> leftSideIcon;
    float raisedYPosition = 100, loweredYPosition = -100;
    float moveTime = 0.7f;
    bool isShown = false;
    int lastShowing = 0; // counts up, so that an earlier message's timer doesn't hide a newer message
};

// CanvasButton: an object on a canvas that can be tapped.
#pragma once

#include "engine/canvas/CanvasControl.h"

class CanvasButton : public CanvasControl {
public:
    WiredEvent Clicked;
    void Click();       // like a tap, if it's interactable
    std::string tapKey; // a key that taps the button if a finger could

    void Fields(Archive& archive) override;

private:
    void PointerClicked(const WorldPointer&) override { Click(); }
};

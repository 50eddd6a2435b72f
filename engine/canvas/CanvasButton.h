// CanvasButton: an object of a canvas that can be tapped.
#pragma once

#include "engine/canvas/CanvasControl.h"

class CanvasButton : public CanvasControl {
public:
    WiredEvent Clicked;
    void Click();       // as a finger does, if it is interactable
    std::string tapKey; // on the keyboard: it taps the button where a finger could

    void Fields(Archive& archive) override;

private:
    void PointerClicked(const WorldPointer&) override { Click(); }
};

// PaleWhileOff: changes a button's color while it's disabled.
#pragma once

#include "engine/canvas/CanvasButton.h"

class PaleWhileOff : public Script {
public:
    void Fields(Archive& archive) override { archive("color", offColor); }

private:
    void Created() override { onColor = GetObject()->Get<CanvasImage>()->color; }
    void LateFrame() override {
        const bool isOn = GetObject()->Get<CanvasButton>()->IsInteractable();
        GetObject()->Get<CanvasImage>()->color = isOn ? onColor : offColor;
    }

    Color onColor, offColor;
};

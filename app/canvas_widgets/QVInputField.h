// QVInputField: the ground of a text field, by its state.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/scene/Script.h"

class QVInputField : public Script {
public:
    void SetError() { Show(errorBackgroundSprite), hasError = true; } // stays until SetValidated
    void SetValidated() { Show(inactiveBackgroundSprite), hasError = false; }
    void SetActive() {
        if (!hasError) Show(activeBackgroundSprite);
    }
    void SetInactive() {
        if (!hasError) Show(inactiveBackgroundSprite);
    }

    void Fields(Archive& archive) override;

private:
    void Show(const Sprite& sprite) { GetObject()->Get<CanvasImage>()->sprite = sprite; }

    Sprite errorBackgroundSprite, inactiveBackgroundSprite, activeBackgroundSprite;
    bool hasError = false;
};

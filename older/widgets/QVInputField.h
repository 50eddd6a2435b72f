// QVInputField: the background of a text field, which shows the field's state.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/scene/Script.h"

class QVInputField : public Script {
public:
    void SetError(); // remains until SetValidated
    void SetValidated();
    void SetActive();
    void SetInactive();

    void Fields(Archive& archive) override;

private:
    void Show(const Sprite& sprite) { GetObject()->Get<CanvasImage>()->sprite = sprite; }

    Sprite errorBackgroundSprite, inactiveBackgroundSprite, activeBackgroundSprite;
    bool hasError = false;
};

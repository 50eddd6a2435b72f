// UIButtonHandler: turns its object's button into an option that can be selected.
#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/sound/SoundSource.h"

class UIButtonHandler : public Script {
public:
    void Reset();
    void SetColor(Color color) { imageToColor->color = color; }
    // If the object has a SoundSource, the button's owner gets "PlayerSelectedButtonMsg" or
    // "PlayerUnselectedButtonMsg".
    void OnButtonClicked();

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Started() override;

    Asset<SoundClip> buttonSelectedClip, buttonUnselectedClip;
    Ref<Object> selectedObj, ownerToMsg;
    Ref<CanvasImage> imageToColor;
    bool isSelected = false;
};

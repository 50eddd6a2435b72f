// CanvasControl: what can be touched on a canvas, and switched off, alone or with the CanvasGroup around it.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/Script.h"
#include "engine/scene/WiredEvent.h"

class CanvasControl : public Script, public PointerHandler {
public:
    bool interactable = true;
    bool IsInteractable() const;         // with all groups around it
    Ref<CanvasImage> Background() const; // the image on its own object

    void Fields(Archive& archive) override;
};

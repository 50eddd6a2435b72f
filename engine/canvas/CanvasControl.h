// CanvasControl: a touchable part of a canvas, which can be disabled alone or with its CanvasGroup.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/Script.h"
#include "engine/scene/WiredEvent.h"

class CanvasControl : public Script, public PointerHandler {
public:
    bool interactable = true;
    bool IsInteractable() const;         // also checks the groups around it
    Ref<CanvasImage> Background() const; // the image on its own object

    void Fields(Archive& archive) override;
};

#include "app/canvas_widgets/GivesWay.h"

#include "engine/motion/ObjectTweens.h"

COMPONENT(GivesWay)

void GivesWay::Created() {
    restScale = GetObject()->localScale;
    if (const auto background = GetObject()->Get<CanvasImage>()) color = background->color;
}

void GivesWay::LateFrame() {
    if (offColor)
        GetObject()->Get<CanvasImage>()->color =
            GetObject()->Get<CanvasButton>()->IsInteractable() ? color : *offColor;
}

void GivesWay::PointerDown(const WorldPointer&) {
    if (GetObject()->Get<CanvasButton>()->IsInteractable())
        ObjectTweens::Scale(GetObject(), restScale * PressedScale, PressSeconds);
}

void GivesWay::PointerUp(const WorldPointer&) { ObjectTweens::Scale(GetObject(), restScale, PressSeconds); }

#include "app/canvas_widgets/GivesWay.h"

#include "engine/canvas/CanvasButton.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(GivesWay)

void GivesWay::PointerDown(const WorldPointer&) {
    if (GetObject()->Get<CanvasButton>()->IsInteractable()) ScaleTo(0.9f);
}

void GivesWay::ScaleTo(float size) { ObjectTweens::Scale(GetObject(), {size, size, 1}, 0.15); }

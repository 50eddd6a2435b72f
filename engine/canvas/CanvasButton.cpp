#include "engine/canvas/CanvasButton.h"

COMPONENT(CanvasButton)

void CanvasButton::Fields(Archive& archive) {
    CanvasControl::Fields(archive);
    archive("clicked", Clicked);
}

void CanvasButton::Click() {
    if (IsInteractable()) Clicked();
}

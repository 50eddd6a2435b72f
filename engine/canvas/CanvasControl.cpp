#include "engine/canvas/CanvasControl.h"

#include "engine/canvas/CanvasGroup.h"

void CanvasControl::Fields(Archive& archive) { EACH_FIELD(archive, interactable); }

bool CanvasControl::IsInteractable() const {
    if (!interactable || !IsActive()) return false;
    for (Ref<Object> at = GetObject(); at; at = at->Parent())
        if (const auto group = at->Get<CanvasGroup>(); group && group->IsEnabled() && !group->interactable)
            return false;
    return true;
}

Ref<CanvasImage> CanvasControl::Background() const { return GetObject()->Get<CanvasImage>(); }

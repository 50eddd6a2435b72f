#include "engine/canvas/CanvasControl.h"

#include "engine/canvas/CanvasGroup.h"

void CanvasControl::Fields(Archive& archive) { EACH_FIELD(archive, interactable); }

bool CanvasControl::IsInteractable() const {
    if (!interactable || !IsActive()) return false;
    for (Ref<Object> current = GetObject(); current; current = current->Parent()) {
        const Ref<CanvasGroup> group = current->Get<CanvasGroup>();
        if (group && group->IsEnabled() && !group->interactable) return false;
    }
    return true;
}

Ref<CanvasImage> CanvasControl::Background() const { return GetObject()->Get<CanvasImage>(); }

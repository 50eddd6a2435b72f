#include "engine/canvas/CanvasGroup.h"

COMPONENT(CanvasGroup)

void CanvasGroup::Fields(Archive& archive) {
    archive("alpha", alpha);
    archive("interactable", interactable);
    archive("blocksHits", blocksHits);
}

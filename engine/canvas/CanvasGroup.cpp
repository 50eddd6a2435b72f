#include "engine/canvas/CanvasGroup.h"

COMPONENT(CanvasGroup)

void CanvasGroup::Fields(Archive& archive) { EACH_FIELD(archive, alpha, interactable, blocksHits); }

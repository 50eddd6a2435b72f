#include "older/activities/UISortingDropTarget.h"

#include "older/activities/UISortingObject.h"

COMPONENT(UISortingDropTarget)

void UISortingDropTarget::Fields(Archive& archive) { EACH_FIELD(archive, notActiveColor, activeColor); }

void UISortingDropTarget::Setup(int dropTargetIndex) {
    dropTargetNumber = dropTargetIndex;
    SetHighlighted(false);
}

void UISortingDropTarget::SetHighlighted(bool isHighlighted) {
    GetObject()->Get<CanvasImage>()->color = isHighlighted ? activeColor : notActiveColor;
}

bool UISortingDropTarget::HoldsRightObject() const {
    return occupying && occupying->SortedPosition() == dropTargetNumber;
}

void UISortingDropTarget::Hold(Ref<UISortingObject> card) { occupying = card; }

void UISortingDropTarget::Release(const Ref<UISortingObject>& card) {
    if (occupying && occupying != card) return;
    occupying = {};
    SetHighlighted(false);
}

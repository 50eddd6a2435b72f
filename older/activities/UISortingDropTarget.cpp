#include "older/activities/UISortingDropTarget.h"

#include "older/activities/UISortingObject.h"

COMPONENT(UISortingDropTarget)

void UISortingDropTarget::Fields(Archive& archive) { EACH_FIELD(archive, notActiveColor, activeColor); }

void UISortingDropTarget::Setup(int dropTargetIndex) {
    dropTargetNumber = dropTargetIndex;
    ToggleActiveState(false);
}

void UISortingDropTarget::ToggleActiveState(bool isActive) {
    GetObject()->Get<CanvasImage>()->color = isActive ? activeColor : notActiveColor;
}

bool UISortingDropTarget::HoldsRightObject() const {
    return occupying && occupying->SortedPosition() == dropTargetNumber;
}

void UISortingDropTarget::IncomingObject(Ref<UISortingObject> object) { occupying = object; }

void UISortingDropTarget::OutgoingObject(const Ref<UISortingObject>& object) {
    if (occupying && occupying != object) return;
    occupying = {};
    ToggleActiveState(false);
}

#include "app/media/DraggableItemBase.h"

#include "app/media/DragAndDropSlotBase.h"
#include "app/qvui/ElementExtensions.h"
#include "engine/ui/InlineStyle.h"

#include <algorithm>
#include <limits>

void DraggableItemBase::SetVisualElements() { TopElement->AddClass(ClassItem()); }

void DraggableItemBase::RegisterButtonCallbacks() {
    TopElement->On<PointerDown>(*this, [this](PointerDown& event) { StartDrag(event); });
    TopElement->On<PointerMove>(*this, [this](PointerMove& event) { Drag(event); });
    TopElement->On<PointerUp>(*this, [this](PointerUp& event) {
        if (fingers.IsOn(event.pointer)) TopElement->ReleasePointer(event.pointer);
    });
    // Also happens when something else captures the finger or the page disappears under it.
    TopElement->On<CaptureLost>(
        *this,
        [this](CaptureLost& event) {
            if (fingers.Remove(event.pointer) && fingers.IsEmpty()) Drop();
        },
        Phase::Target);
}

// --- Dragging ---

void DraggableItemBase::StartDrag(const PointerDown& event) {
    if (!isDraggable) return;
    const bool isFirst = fingers.Take(event.pointer, event.position);
    TopElement->TakePointer(event.pointer); // a drag, not a tap
    if (!isFirst) return;
    const ::Translation shown = TopElement->Resolved().translate; // it may be moving back to its start
    position = {shown.x.value, shown.y.value};
    Grip(event);
    TopElement->BringToFront();
    SetLook("--dragging", true);
    Drag(event);
}

void DraggableItemBase::Grip(const PointerEvent& event) {
    grip = TopElement->Parent()->FromPanel(event.position) - position;
}

void DraggableItemBase::Drag(const PointerEvent& event) {
    if (!fingers.Follow(event.pointer, event.position)) return;
    if (fingers.HasChanged()) Grip(event);
    Vector2 now = TopElement->Parent()->FromPanel(event.position) - grip;
    now.x = std::max(0.f, std::min(now.x, TopElement->Parent()->Box().width - TopElement->Box().width));
    MoveTo(now);
    SetOverlappingSlot(FindClosestSlot());
}

void DraggableItemBase::Drop() {
    SetLook("--dragging", false);
    auto slot = FindClosestSlot(); // another finger may have filled the slot below
    SetOverlappingSlot(nullptr);
    if (const auto left = CurrentSlot())
        left->DetachItem();
    else
        ResetToStartPos();
    if (!slot) return OnDragEndWithoutSlot();

    MoveTo(RootSpaceOfSlot(*slot));
    SetLook("--slotted", true);
    slot->AttachItem(this); // last, since the page may check the answer right away
}

void DraggableItemBase::SetOverlappingSlot(const Ref<DragAndDropSlotBase>& slot) {
    if (slot == overlappingSlot) return;
    if (overlappingSlot) overlappingSlot->SetHighlighted(false);
    overlappingSlot = slot;
    if (overlappingSlot) overlappingSlot->SetHighlighted(true);
}

Ref<DragAndDropSlotBase> DraggableItemBase::FindClosestSlot() const {
    Ref<DragAndDropSlotBase> closest;
    float smallest = std::numeric_limits<float>::max();
    const Rect here{position.x, position.y, TopElement->Box().width, TopElement->Box().height};
    for (auto& slot : slots) {
        if (!slot || !IsSlotValid(*slot) || (slot->HasItem() && slot->CurrentItem() != this)) continue;
        const Vector2 there = RootSpaceOfSlot(*slot), size = slot->Slot()->Box().Size();
        if (!here.Overlaps({there.x, there.y, size.x, size.y})) continue;
        const float distance = (there - position).Length();
        if (distance < smallest) closest = slot, smallest = distance;
    }
    return closest;
}

// --- Positions ---

Ref<DragAndDropSlotBase> DraggableItemBase::CurrentSlot() const {
    const auto holds = [this](const auto& slot) { return slot && slot->CurrentItem() == this; };
    const auto found = std::ranges::find_if(slots, holds);
    return found == slots.end() ? nullptr : *found;
}

void DraggableItemBase::MoveTo(Vector2 points) {
    position = points;
    TopElement->Style().translate = points;
}

Vector2 DraggableItemBase::RootSpaceOfSlot(const DragAndDropSlotBase& slot) const {
    return slot.Slot()->Parent()->To(TopElement->Parent(), slot.Slot()->Box().Position());
}

void DraggableItemBase::SetStartPosition(Vector2 points) {
    originalStartPosition = points;
    ElementExtensions::DisableTransitionForOneFrame(TopElement);
    const auto slot = CurrentSlot();
    MoveTo(slot ? RootSpaceOfSlot(*slot) : points);
}

void DraggableItemBase::ResetToStartPos() {
    if (fingers.IsEmpty()) MoveTo(originalStartPosition);
    SetLook("--slotted", false);
    RemoveCheckmark(); // the item was only correct in that slot
}

void DraggableItemBase::SetInteractable(bool on) {
    TopElement->SetTakesHitsInTree(on);
    isDraggable = on;
}

// --- Feedback ---

void DraggableItemBase::MarkCorrect() {
    SetLook("--correct", true);
    SetLook("--incorrect", false);
    TopElement->AddClass("drag-and-drop__item--correct-checked");
}

void DraggableItemBase::MarkIncorrect() {
    SetLook("--correct", false);
    SetLook("--incorrect", true);
    TopElement->RemoveClass("drag-and-drop__item--correct-checked");
}

void DraggableItemBase::RemoveCorrectnessBorders() {
    SetLook("--correct", false);
    SetLook("--incorrect", false);
}

void DraggableItemBase::Hop() {
    Tweens::Between(
        0.f, 1.f, [this](float value) { TopElement->SetOffset(Vector3(0, -24 * 4 * value * (1 - value))); },
        0.4)
        .SetEase(Ease::Linear)
        .SetOwner(*this);
}

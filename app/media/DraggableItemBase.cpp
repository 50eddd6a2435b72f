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
    // The item drops as soon as no finger holds it anymore. The last one may have been lifted or captured by
    // another element, or the page has disappeared.
    TopElement->On<CaptureLost>(
        *this,
        [this](CaptureLost& event) {
            const bool wasOnItem = fingers.Remove(event.pointer);
            if (wasOnItem && fingers.IsEmpty()) Drop();
        },
        Phase::Target);
}

// --- Dragging ---

void DraggableItemBase::StartDrag(const PointerDown& event) {
    if (!isDraggable) return;
    const bool isFirstFinger = fingers.AddAndLeadIfFirst(event.pointer, event.position);
    TopElement->StealPointer(event.pointer); // no click follows, since this is a drag
    if (!isFirstFinger) return;
    const ::Translation shown = TopElement->Resolved().translate; // the item may be on its way back
    position = {shown.x.value, shown.y.value};
    UpdateFingerOffset(event);
    TopElement->BringToFront();
    SetStateClass("--dragging", true);
    Drag(event);
}

void DraggableItemBase::Drag(const PointerEvent& event) {
    const bool isLeader = fingers.Follow(event.pointer, event.position);
    if (!isLeader) return;
    if (fingers.HasNewLeader()) UpdateFingerOffset(event); // keeps the item from jumping to the new leader
    const auto parent = TopElement->Parent();
    const float maxX = std::max(0.f, parent->Box().width - TopElement->Box().width);
    Vector2 newPosition = parent->FromPanel(event.position) - fingerOffset;
    newPosition.x = std::clamp(newPosition.x, 0.f, maxX);
    MoveTo(newPosition);
    SetOverlappingSlot(FindClosestSlot());
}

void DraggableItemBase::UpdateFingerOffset(const PointerEvent& event) {
    fingerOffset = TopElement->Parent()->FromPanel(event.position) - position;
}

void DraggableItemBase::Drop() {
    SetStateClass("--dragging", false);
    const auto newSlot = FindClosestSlot(); // another finger may have filled the highlighted slot
    SetOverlappingSlot(nullptr);
    ReturnToStart(); // also empties the item's previous slot
    if (!newSlot) {
        OnDragEndWithoutSlot();
        return;
    }
    MoveTo(RootSpaceOfSlot(*newSlot));
    SetStateClass("--slotted", true);
    newSlot->AttachItem(this); // last, since the page may check the answer right away
}

void DraggableItemBase::ReturnToStart() {
    if (const auto slot = CurrentSlot())
        slot->DetachItem(); // also sends the item back
    else
        ResetToStartPos();
}

void DraggableItemBase::SetOverlappingSlot(const Ref<DragAndDropSlotBase>& slot) {
    if (slot == overlappingSlot) return;
    if (overlappingSlot) overlappingSlot->SetHighlighted(false);
    overlappingSlot = slot;
    if (overlappingSlot) overlappingSlot->SetHighlighted(true);
}

Ref<DragAndDropSlotBase> DraggableItemBase::FindClosestSlot() const {
    Ref<DragAndDropSlotBase> closestSlot;
    float smallestDistance = std::numeric_limits<float>::max();
    const Rect itemArea{position.x, position.y, TopElement->Box().width, TopElement->Box().height};
    for (auto& slot : slots) {
        if (!slot || !IsSlotValid(*slot)) continue;
        const bool holdsAnotherItem = slot->HasItem() && slot->CurrentItem() != this;
        if (holdsAnotherItem) continue;

        const Vector2 slotPosition = RootSpaceOfSlot(*slot);
        const Vector2 slotSize = slot->Slot()->Box().Size();
        if (!itemArea.Overlaps({slotPosition.x, slotPosition.y, slotSize.x, slotSize.y})) continue;

        const float distance = (slotPosition - position).Length();
        if (distance < smallestDistance) {
            smallestDistance = distance;
            closestSlot = slot;
        }
    }
    return closestSlot;
}

// --- Positions ---

Ref<DragAndDropSlotBase> DraggableItemBase::CurrentSlot() const {
    for (auto& slot : slots)
        if (slot && slot->CurrentItem() == this) return slot;
    return nullptr;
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
    SetStateClass("--slotted", false);
    RemoveCheckmark(); // the item was only correct in that slot
}

void DraggableItemBase::SetInteractable(bool on) {
    TopElement->SetTakesHitsInTree(on);
    isDraggable = on;
}

// --- Feedback ---

void DraggableItemBase::MarkCorrect() {
    SetStateClass("--correct", true);
    SetStateClass("--incorrect", false);
    TopElement->AddClass("drag-and-drop__item--correct-checked");
}

void DraggableItemBase::MarkIncorrect() {
    SetStateClass("--correct", false);
    SetStateClass("--incorrect", true);
    TopElement->RemoveClass("drag-and-drop__item--correct-checked");
}

void DraggableItemBase::RemoveCorrectnessBorders() {
    SetStateClass("--correct", false);
    SetStateClass("--incorrect", false);
}

void DraggableItemBase::Hop() {
    static constexpr float MaxHeight = 24; // in points
    const auto follow = [this](float progress) {
        const float height = MaxHeight * 4 * progress * (1 - progress); // a parabola
        TopElement->SetOffset(Vector3(0, -height));
    };
    Tweens::Between(0.f, 1.f, follow, 0.4).SetEase(Ease::Linear).SetOwner(*this);
}

// DraggableItemBase: something a child drags into a slot. It follows the finger and drops when the last
// finger lets go. If it isn't over a slot, it goes back to where it started.
//
// Lay it out at 0 0 in its parent: its translation sets its position.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/input/DragFingers.h"
#include "engine/ui/Panel.h"

class DragAndDropSlotBase;

class DraggableItemBase : public UIView {
public:
    using Slots = std::vector<Ref<DragAndDropSlotBase>>;

    DraggableItemBase(Held<Element> topElement, Slots availableSlots, int correctSlotIndex, bool hideOnAwake)
        : UIView(std::move(topElement), hideOnAwake), CorrectSlotIndex(correctSlotIndex),
          slots(std::move(availableSlots)) {}

    int CorrectSlotIndex;                         // -1 if it doesn't belong in any slot
    Ref<DragAndDropSlotBase> CurrentSlot() const; // the slot it's in, if any

    void SetStartPosition(Vector2 points); // where it stays unless it's in a slot
    virtual void ResetToStartPos();        // doesn't move it while a finger holds it
    void SetInteractable(bool on);
    // Where the item has to be to fill the slot, relative to the item's parent.
    Vector2 RootSpaceOfSlot(const DragAndDropSlotBase& slot) const;

    virtual void MarkCorrect();
    virtual void MarkIncorrect();
    void RemoveCorrectnessBorders();
    void RemoveCheckmark() { TopElement->RemoveClass("drag-and-drop__item--correct-checked"); }
    void Hop();

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

    // The item's style class. Suffixes are added for its other states.
    virtual std::string ClassItem() const { return "drag-and-drop__item"; }
    virtual bool IsSlotValid(const DragAndDropSlotBase&) const { return true; }
    virtual void OnDragEndWithoutSlot() {}
    const Slots& GetAvailableSlots() const { return slots; }
    static Slots RefsTo(const auto& heldSlots) {
        Slots refs;
        for (auto& slot : heldSlots) refs.emplace_back(slot.Get());
        return refs;
    }

    // Gives the child time to look at the slot.
    static constexpr double ReactionDelayInMilliseconds = 200;

private:
    void StartDrag(const PointerDown& event);
    void Drag(const PointerEvent& event);
    void UpdateFingerOffset(const PointerEvent& event);
    void Drop();
    void ReturnToStart();
    void SetOverlappingSlot(const Ref<DragAndDropSlotBase>& slot);
    Ref<DragAndDropSlotBase> FindClosestSlot() const;
    void MoveTo(Vector2 points);
    void SetStateClass(const char* suffix, bool on) { TopElement->SetClass(ClassItem() + suffix, on); }

    const Slots slots;
    Ref<DragAndDropSlotBase> overlappingSlot;
    Vector2 position, originalStartPosition; // relative to its parent
    Vector2 fingerOffset;                    // from the position to the finger that moves it
    DragFingers fingers{[this](Vector2 movement) { return TopElement->GetPanel()->InSlips(movement); }};
    bool isDraggable = true;
};

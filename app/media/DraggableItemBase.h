// DraggableItemBase: something that a child drags into a slot. It stays under the finger, and is let go by
// the last one that holds it; over nothing, it goes home.
//
// Lay it out at 0 0 of its parent: where it is stands in its translation.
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

    int CorrectSlotIndex;                         // -1: it belongs nowhere
    Ref<DragAndDropSlotBase> CurrentSlot() const; // in which it lies, if any

    void SetStartPosition(Vector2 points); // its home, where it is unless it lies in a slot
    virtual void ResetToStartPos();        // unless a finger holds it
    void SetInteractable(bool on);
    // Where the item lies when it is in the slot.
    Vector2 RootSpaceOfSlot(const DragAndDropSlotBase& slot) const;

    virtual void MarkCorrect();
    virtual void MarkIncorrect();
    void RemoveCorrectnessBorders();
    void RemoveCheckmark() { TopElement->RemoveClass("drag-and-drop__item--correct-checked"); }
    void Hop();

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

    // The style class of the item. For its other looks, a suffix is added.
    virtual std::string ClassItem() const { return "drag-and-drop__item"; }
    virtual bool IsSlotValid(const DragAndDropSlotBase&) const { return true; }
    virtual void OnDragEndWithoutSlot() {}
    const Slots& GetAvailableSlots() const { return slots; }
    static Slots RefsTo(const auto& heldSlots) {
        Slots refs;
        for (auto& slot : heldSlots) refs.emplace_back(slot.Get());
        return refs;
    }

    // Once the eye has arrived at the slot.
    static constexpr double ReactionDelayInMilliseconds = 200;

private:
    void StartDrag(const PointerDown& event);
    void Grip(const PointerEvent& event);
    void Drag(const PointerEvent& event);
    void Drop();
    void SetOverlappingSlot(const Ref<DragAndDropSlotBase>& slot);
    Ref<DragAndDropSlotBase> FindClosestSlot() const;
    void MoveTo(Vector2 points);
    void SetLook(const char* variant, bool on) { TopElement->SetClass(ClassItem() + variant, on); }

    const Slots slots;
    Ref<DragAndDropSlotBase> overlappingSlot;
    Vector2 position, originalStartPosition; // in its parent
    Vector2 grip;                            // from the position to the finger
    DragFingers fingers{[this](Vector2 way) { return TopElement->GetPanel()->InSlips(way); }};
    bool isDraggable = true;
};

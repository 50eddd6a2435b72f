// DragAndDropSlotBase: a slot for one item that the child drags.
#pragma once

#include "app/qvui/UIView.h"

class DraggableItemBase;

class DragAndDropSlotBase : public UIView {
public:
    explicit DragAndDropSlotBase(Held<Element> topElement, int slotIndex = 0, bool hideOnAwake = false)
        : UIView(std::move(topElement), hideOnAwake), SlotIndex(slotIndex) {}

    const int SlotIndex;
    Event<> Filled, Emptied; // for the slot's own page

    Ref<Element> Slot() const { return slot; } // where items are dropped
    Ref<DraggableItemBase> CurrentItem() const { return currentItem; }
    bool HasItem() const { return bool(currentItem); }
    bool IsCorrect() const; // whether it holds an item that belongs here

    void SetHighlighted(bool on) { slot->SetClass("drag-and-drop__slot--highlight", on); }
    // Sends the previous item back to its start. The new one isn't moved.
    void AttachItem(const Ref<DraggableItemBase>& item);
    void DetachItem();                                 // sends the item back to its start
    void MarkItemCorrectness(bool disableInteraction); // shows whether the item is correct

protected:
    void SetVisualElements() override { slot = TopElement->Q("Slot"); }
    virtual void OnItemAttached() { Filled(); }
    virtual void OnItemDetached() { Emptied(); }

    static Held<Element> NewSlotElement();

    Ref<DraggableItemBase> currentItem;

private:
    Ref<Element> slot;
};

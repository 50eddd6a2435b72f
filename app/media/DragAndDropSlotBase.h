// DragAndDropSlotBase: a place that takes one thing that a child drags.
#pragma once

#include "app/qvui/UIView.h"

class DraggableItemBase;

class DragAndDropSlotBase : public UIView {
public:
    explicit DragAndDropSlotBase(Held<Element> topElement, int slotIndex = 0, bool hideOnAwake = false)
        : UIView(std::move(topElement), hideOnAwake), SlotIndex(slotIndex) {}

    const int SlotIndex;
    Event<> Filled, Emptied; // for the page that the slot belongs to

    Ref<Element> Slot() const { return slot; } // where things are dropped
    Ref<DraggableItemBase> CurrentItem() const { return currentItem; }
    bool HasItem() const { return bool(currentItem); }
    bool IsCorrect() const; // it holds an item that belongs here

    void SetHighlighted(bool on) { slot->SetClass("drag-and-drop__slot--highlight", on); }
    // Sends the former item home. The new one stays where it is.
    void AttachItem(const Ref<DraggableItemBase>& item);
    void DetachItem(); // sends it home
    void MarkItemCorrectness(bool disableInteraction);

protected:
    void SetVisualElements() override { slot = TopElement->Q("Slot"); }
    virtual void OnItemAttached() { Filled(); }
    virtual void OnItemDetached() { Emptied(); }

    static Held<Element> NewSlotElement();

    Ref<DraggableItemBase> currentItem;

private:
    Ref<Element> slot;
};

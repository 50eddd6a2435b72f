// SpellingSlot: the slot for one sound in a word. It only accepts tiles while it's enabled.
#pragma once

#include "app/media/DragAndDropSlotBase.h"

class SpellingItem;

class SpellingSlot : public DragAndDropSlotBase {
public:
    using DragAndDropSlotBase::DragAndDropSlotBase;
    static Held<SpellingSlot> Instantiate(int slotIndex, bool hideOnAwake = false) {
        return Make<SpellingSlot>(NewSlotElement(), slotIndex, hideOnAwake);
    }

    void SetEnabled(bool on);
    bool IsEnabled() const { return isEnabled; }
    Ref<SpellingItem> CurrentSpellingItem() const;
    void AttachItemSilently(const Ref<SpellingItem>& item); // doesn't raise an event

protected:
    void OnItemAttached() override;

private:
    bool isEnabled = false;
};

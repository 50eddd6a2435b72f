// SpellingSlot: the place of one sound in a word. It takes tiles once it is enabled.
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
    void AttachItemSilently(const Ref<SpellingItem>& item); // nobody hears of it

protected:
    void OnItemAttached() override;

private:
    bool isEnabled = false;
};

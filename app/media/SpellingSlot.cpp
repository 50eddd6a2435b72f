#include "app/media/SpellingSlot.h"

#include "app/media/SpellingItem.h"
#include "app/qvui/events/DragAndDropEvents.h"

void SpellingSlot::SetEnabled(bool on) {
    isEnabled = on;
    Slot()->SetClass("drag-and-drop__slot--disabled", !on);
}

Ref<SpellingItem> SpellingSlot::CurrentSpellingItem() const {
    return dynamic_cast<SpellingItem*>(currentItem.Get());
}

void SpellingSlot::AttachItemSilently(const Ref<SpellingItem>& item) {
    DetachItem();
    currentItem = item;
}

void SpellingSlot::OnItemAttached() {
    DragAndDropSlotBase::OnItemAttached();
    DragAndDropEvents::SpellingSlotFilled(SlotIndex);
}

#include "app/media/MatchWordSlot.h"

#include "app/media/MatchWordItem.h"
#include "app/qvui/events/MatchWordEvents.h"
#include "engine/ui/LayoutTemplate.h"

Held<MatchWordSlot> MatchWordSlot::Instantiate(bool hideOnAwake) {
    return Make<MatchWordSlot>(
        Resources::Load<LayoutTemplate>("Layouts/Components/MatchWordSlot")->Instantiate(), /*slotIndex*/ 0,
        hideOnAwake);
}

void MatchWordSlot::SetSlotVisible(bool on) { Slot()->SetDisplayed(on); }

Ref<MatchWordItem> MatchWordSlot::CurrentMatchWordItem() const {
    return dynamic_cast<MatchWordItem*>(currentItem.Get());
}

void MatchWordSlot::OnItemAttached() {
    DragAndDropSlotBase::OnItemAttached();
    MatchWordEvents::SlotFilled();
}

void MatchWordSlot::OnItemDetached() {
    DragAndDropSlotBase::OnItemDetached();
    MatchWordEvents::SlotEmptied();
}

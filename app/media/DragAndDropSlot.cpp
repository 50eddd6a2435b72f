#include "app/media/DragAndDropSlot.h"

#include "app/qvui/events/DragAndDropEvents.h"

void DragAndDropSlot::OnItemAttached() {
    DragAndDropSlotBase::OnItemAttached();
    DragAndDropEvents::SlotFilled();
}

#include "app/media/DragAndDropSlotBase.h"

#include "app/media/DraggableItemBase.h"
#include "engine/ui/LayoutTemplate.h"

Held<Element> DragAndDropSlotBase::NewSlotElement() {
    return Resources::Load<LayoutTemplate>("Layouts/Components/DragAndDropSlot")->Instantiate();
}

bool DragAndDropSlotBase::IsCorrect() const {
    return currentItem && currentItem->CorrectSlotIndex == SlotIndex;
}

void DragAndDropSlotBase::AttachItem(const Ref<DraggableItemBase>& item) {
    DetachItem();
    currentItem = item;
    OnItemAttached();
}

void DragAndDropSlotBase::DetachItem() {
    if (!currentItem) return;
    auto item = std::exchange(currentItem, nullptr);
    item->ResetToStartPos();
    item->SetInteractable(true);
    OnItemDetached();
}

void DragAndDropSlotBase::MarkItemCorrectness(bool disableInteraction) {
    if (!currentItem) return;
    auto item = currentItem;
    if (IsCorrect())
        item->MarkCorrect();
    else
        item->MarkIncorrect();
    if (disableInteraction) item->SetInteractable(false);
}

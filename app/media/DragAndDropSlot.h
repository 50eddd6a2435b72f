// DragAndDropSlot: a slot in a row of pictures.
#pragma once

#include "app/media/DragAndDropSlotBase.h"

class DragAndDropSlot : public DragAndDropSlotBase {
public:
    using DragAndDropSlotBase::DragAndDropSlotBase;
    static Held<DragAndDropSlot> Instantiate(int slotIndex, bool hideOnAwake = false) {
        return Make<DragAndDropSlot>(NewSlotElement(), slotIndex, hideOnAwake);
    }

protected:
    void OnItemAttached() override;
};

// DragAndDropItem: a picture to put in the right order.
#pragma once

#include "app/media/DragAndDropSlot.h"
#include "app/media/DraggableItemBase.h"
#include "engine/draw/Picture.h"
#include "engine/ui/InlineStyle.h"

class DragAndDropItem : public DraggableItemBase {
public:
    using DraggableItemBase::DraggableItemBase;
    static Held<DragAndDropItem> Instantiate(const std::vector<Held<DragAndDropSlot>>& slots,
                                             int correctSlotIndex, bool hideOnAwake = false);

    void SetImage(const Asset<Picture>& picture) {
        TopElement->Q("Image")->Style().backgroundImage = picture;
    }
    void MarkCorrect() override;
    void MarkIncorrect() override;

private:
    Task<> ShakeSoon();
};

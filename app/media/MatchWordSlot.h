// MatchWordSlot: a picture that the matching word is dropped on.
#pragma once

#include "app/media/DragAndDropSlotBase.h"
#include "engine/draw/Picture.h"
#include "engine/ui/InlineStyle.h"

class MatchWordItem;

class MatchWordSlot : public DragAndDropSlotBase {
public:
    using DragAndDropSlotBase::DragAndDropSlotBase;
    static Held<MatchWordSlot> Instantiate(bool hideOnAwake = false);

    void SetImage(const Asset<Picture>& picture) {
        TopElement->Q("Sprite")->Style().backgroundImage = picture;
    }
    void SetSlotVisible(bool on);
    Ref<MatchWordItem> CurrentMatchWordItem() const;

protected:
    void OnItemAttached() override;
    void OnItemDetached() override;
};

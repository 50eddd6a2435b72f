#include "app/media/DragAndDropItem.h"

#include "app/qvui/ElementExtensions.h"
#include "engine/ui/LayoutTemplate.h"

Held<DragAndDropItem> DragAndDropItem::Instantiate(const std::vector<Held<DragAndDropSlot>>& slots,
                                                   int correctSlotIndex, bool hideOnAwake) {
    return Make<DragAndDropItem>(
        Resources::Load<LayoutTemplate>("Layouts/Components/DragAndDropItem")->Instantiate(), RefsTo(slots),
        correctSlotIndex, hideOnAwake);
}

void DragAndDropItem::MarkCorrect() {
    DraggableItemBase::MarkCorrect();
    Hop();
}

void DragAndDropItem::MarkIncorrect() {
    DraggableItemBase::MarkIncorrect();
    ShakeSoon().Forget();
}

Task<> DragAndDropItem::ShakeSoon() {
    const int turn = NextTurn();
    if (!co_await Pause(turn, ReactionDelayInMilliseconds)) co_return;
    co_await ElementExtensions::Shake(TopElement, /*useInlineOverrides*/ true);
}

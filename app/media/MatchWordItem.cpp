#include "app/media/MatchWordItem.h"

#include "app/media/MatchWordSlot.h"
#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/DragAndDropEvents.h"
#include "engine/base/Log.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutTemplate.h"

static constexpr int OnlySlot = 0, NoSlot = -1; // which slot a word belongs in

Held<MatchWordItem> MatchWordItem::Instantiate(const Ref<MatchWordSlot>& slot, bool hideOnAwake) {
    if (!slot) Log::Error("There is no slot assigned to MatchWordItem");
    return Make<MatchWordItem>(
        Resources::Load<LayoutTemplate>("Layouts/Components/MatchWordItem")->Instantiate(), Slots{slot.Get()},
        NoSlot, hideOnAwake);
}

void MatchWordItem::SetData(const std::string& word, bool isCorrectWord, bool isSecondaryRotation) {
    TopElement->Q<Label>()->SetText(word);
    CorrectSlotIndex = isCorrectWord ? OnlySlot : NoSlot;
    TopElement->SetClass("match-word__item", !isSecondaryRotation);
    TopElement->SetClass("match-word__item--secondary-rotation", isSecondaryRotation);
}

void MatchWordItem::MarkCorrect() {
    DraggableItemBase::MarkCorrect();
    Hop();
    Flash().Forget();
}

Task<> MatchWordItem::Flash() {
    const int turn = NextTurn();
    TopElement->AddClass("match-word__item--correct-flash");
    co_await Pause(turn, 600);
    TopElement->RemoveClass("match-word__item--correct-flash");
}

void MatchWordItem::MarkIncorrect() {
    DraggableItemBase::MarkIncorrect();
    ShakeSoon().Forget();
}

Task<> MatchWordItem::ShakeSoon() {
    const int turn = NextTurn();
    if (!co_await Pause(turn, ReactionDelayInMilliseconds)) co_return;
    if (auto* slot = dynamic_cast<MatchWordSlot*>(GetAvailableSlots().front().Get()))
        slot->SetSlotVisible(false); // only the card shakes, not the area it was dropped on
    co_await ElementExtensions::Shake(TopElement, /*useInlineOverrides*/ true);
}

void MatchWordItem::OnDragEndWithoutSlot() {
    if (IsCorrectWord()) DragAndDropEvents::CorrectAnswerReturned();
}

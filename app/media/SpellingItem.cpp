#include "app/media/SpellingItem.h"

#include "app/media/SoundFileType.h"
#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/base/Log.h"
#include "engine/ui/LayoutTemplate.h"

#include <algorithm>

using Motion = UIElementTweenExtensions;

Held<SpellingItem> SpellingItem::Instantiate(const std::vector<Held<SpellingSlot>>& slots,
                                             int correctSlotIndex, const GraphemeData& grapheme,
                                             bool hideOnAwake) {
    if (slots.empty()) Log::Error("There are no slots assigned to SpellingItem");
    return Make<SpellingItem>(
        Resources::Load<LayoutTemplate>("Layouts/Components/SpellingItem")->Instantiate(), RefsTo(slots),
        correctSlotIndex, grapheme, hideOnAwake);
}

bool SpellingItem::IsSlotValid(const DragAndDropSlotBase& slot) const {
    return static_cast<const SpellingSlot&>(slot).IsEnabled();
}

void SpellingItem::ResetToStartPos() {
    DraggableItemBase::ResetToStartPos();
    RemoveCorrectnessBorders();
}

void SpellingItem::MarkCorrect() {
    DraggableItemBase::MarkCorrect();
    pulse.Stop();
    pulse = Sequence()
                .Wait(0.2)
                .Then(Motion::TweenScale(TopElement, 1.2f, 0.25).SetEase(Ease::OutBack))
                .Then(Motion::TweenScale(TopElement, 1, 0.35).SetEase(Ease::OutBack))
                .SetOwner(*this)
                .OnComplete([this] { RemoveCorrectnessBorders(); });
    SetInteractable(false);

    const bool isWordComplete =
        std::ranges::all_of(GetAvailableSlots(), [](auto& slot) { return slot->IsCorrect(); });
    LessonEvents::PlayOneShot(isWordComplete ? SoundFileType::SfxCorrect : SoundFileType::SfxDing);
}

void SpellingItem::MarkIncorrect() {
    DraggableItemBase::MarkIncorrect();
    SetInteractable(false);
    ShakeAndReturn().Forget();
}

Task<> SpellingItem::ShakeAndReturn() {
    const int turn = NextTurn();
    if (!co_await Pause(turn, ReactionDelayInMilliseconds)) co_return;
    LessonEvents::PlayOneShot(SoundFileType::SfxIncorrect);
    co_await ElementExtensions::Shake(TopElement, /*useInlineOverrides*/ true);
    if (IsTurnOver(turn)) co_return;
    SetInteractable(true);
    RemoveCorrectnessBorders();
    if (const auto slot = CurrentSlot()) slot->DetachItem();
}

void SpellingItem::MarkCorrectSilently() {
    TopElement->RemoveClass("drag-and-drop__item--incorrect");
    TopElement->AddClass("drag-and-drop__item--muted");
}

#include "app/games/phoneme_isolation/UISelectionCard.h"

#include "engine/motion/Animator.h"

COMPONENT(UISelectionCard)

void UISelectionCard::Fields(Archive& archive) { EACH_FIELD(archive, button, lockedState, unlockedState); }

void UISelectionCard::AddOnPressedEvent(Owner owner, std::function<void()> callback) {
    button->Clicked.Add(std::move(owner), std::move(callback));
}

void UISelectionCard::SetCardState(bool active) {
    SetInteractiveState(active);
    lockedState->SetActive(!active);
    unlockedState->SetActive(active);
    if (active) BounceCardAnim();
}

void UISelectionCard::PointerClicked(const WorldPointer&) {
    if (!button->IsInteractable()) BlockedCardAnim();
}

void UISelectionCard::BounceCardAnim() { GetObject()->Get<Animator>()->Play("Cards"); }
void UISelectionCard::BlockedCardAnim() { GetObject()->Get<Animator>()->Play("CardInactive"); }

#include "older/books/UIBookActivityImageReveal.h"

COMPONENT(UIBookActivityImageReveal)

const Messages& UIBookActivityImageReveal::Handlers() const {
    static const Messages all{{"ActivateBookPageMsg", &UIBookActivityImageReveal::ActivateBookPageMsg},
                              {"BookOpeningMsg", &UIBookActivityImageReveal::BookOpeningMsg},
                              {"BookClosingMsg", &UIBookActivityImageReveal::BookClosingMsg},
                              {"AutoRevealMsg", &UIBookActivityImageReveal::AutoRevealMsg}};
    return all;
}

void UIBookActivityImageReveal::Fields(Archive& archive) {
    EACH_FIELD(archive, scratchCardManager, revealCanvas, surface, objsToHideOnReveal);
}

void UIBookActivityImageReveal::Created() {
    scratchCardManager->takesTouches = false;
    scratchCardManager->SetSurface(surface);
    revealCanvas->sprite = Sprite(scratchCardManager->Texture());
    // A child who is already uncovering the picture doesn't need a demonstration.
    scratchCardManager->CoveredChanged.Add(*this,
                                           [this](float) { GetObject()->Send("DeactivateOnboardingMsg"); });
}

void UIBookActivityImageReveal::Frame() {
    if (!scratchCardManager->takesTouches) return;
    const float uncoveredShare = 1 - scratchCardManager->CoveredShare();
    if (uncoveredShare < RevealToCompletePercent) return;
    scratchCardManager->UncoverAll(); // removes what's left of the cover
    scratchCardManager->takesTouches = false;
    AutoRevealMsg();
    OnRevealComplete();
}

void UIBookActivityImageReveal::ActivateBookPageMsg() {
    if (IsRevealed())
        OnRevealComplete();
    else
        scratchCardManager->takesTouches = true;
}

void UIBookActivityImageReveal::AutoRevealMsg() {
    for (auto& object : objsToHideOnReveal) object->SetActive(false);
}

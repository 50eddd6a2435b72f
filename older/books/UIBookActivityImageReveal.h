// UIBookActivityImageReveal: a picture in a book under a cover that the child rubs off. Once a small part is
// visible, the rest appears on its own.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/ScratchCard.h"

class UIBookActivityImageReveal : public Script {
public:
    // The fraction (not percentage) of the cover that the child has to rub off.
    static constexpr float RevealToCompletePercent = 0.063f;

    Event<> OnRevealComplete;
    Ref<CanvasImage> BackgroundImage() const { return GetObject()->Get<CanvasImage>(); }
    bool IsRevealed() const { return !revealCanvas->GetObject()->IsActiveSelf(); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Frame() override;
    void ActivateBookPageMsg();
    void BookOpeningMsg() { scratchCardManager->takesTouches = true; }
    void BookClosingMsg() { scratchCardManager->takesTouches = false; }
    void AutoRevealMsg(); // hides the cover and whatever else is only needed until the picture is revealed

    Ref<ScratchCard> scratchCardManager;
    Ref<CanvasImage> revealCanvas; // shows what's left of the cover
    Sprite surface;
    std::vector<Ref<Object>> objsToHideOnReveal;
};

// BookPageScratchOffView: the right page of a spread, with a picture under a cover that the child rubs away.
// A hand is drawn on the cover, and an animated one shows how to rub if the child tries to move on too early.
// The cover itself is a ScratchCard from BookPageRenderTextureManager.
#pragma once

#include "app/books/BookPageBase.h"
#include "app/media/TutorialHand.h"
#include "engine/ui/InlineStyle.h"

class Label;

class BookPageScratchOffView : public BookPageBase {
public:
    using BookPageBase::BookPageBase;

    void SetPageIndex(int index) { pageIndex = index; }
    void SetPageImage(const Sprite& image) { scratchOffImage->Style().backgroundImage = image; }
    void PageFinishedEntering() override;

    void ShowScratchTutorialHand();
    void HideScratchTutorialHand();
    // Both permanently hide the drawing on the cover.
    void HideScratchIllustration();
    void HideScratchIllustrationInstantly();

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void StartScratchAnimation(); // moves the tutorial hand

    Ref<Element> scratchOffImage;
    Ref<Element> scratchOffHand, scratchOffPath; // the drawing on the cover
    Ref<Label> tooltipLabel;
    Held<TutorialHand> tutorialHand;
    Tween scratchAnimation;
    int pageIndex = -1;
    bool isTutorialHandVisible = false, isIllustrationHidden = false;
};

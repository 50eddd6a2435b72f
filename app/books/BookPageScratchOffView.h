// BookPageScratchOffView: the right page of a spread: its picture, under a cover that is rubbed away. A hand
// is drawn on the cover, and a moving one shows how to rub if somebody goes on without having done so.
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
    // The picture on the cover, for good.
    void HideScratchIllustration();
    void HideScratchIllustrationInstantly();

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void StartScratchAnimation();

    Ref<Element> scratchOffImage, scratchOffHand, scratchOffPath;
    Ref<Label> tooltipLabel;
    Held<TutorialHand> tutorialHand;
    Tween scratchAnimation;
    int pageIndex = -1;
    bool tutorialHandVisible = false, illustrationHidden = false;
};

#include "app/books/BookPageScratchOffView.h"

#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/BookEvents.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"

static constexpr double ScratchEntranceExitPause = 0.1, ScratchAnimationDuration = 0.2;
static constexpr float ScratchTapUpScale = 1.1f;

void BookPageScratchOffView::SetVisualElements() {
    BookPageBase::SetVisualElements();
    scratchOffImage = TopElement->Q("ScratchOffImage");
    scratchOffHand = TopElement->Q("ScratchOffHand");
    scratchOffPath = TopElement->Q("ScratchOffPath");
    tooltipLabel = TopElement->Q<Label>("ScratchOffTooltipLabel");
    tutorialHand = Make<TutorialHand>(TopElement->Q("TutorialHand"), /*hideOnAwake*/ true);
}

void BookPageScratchOffView::RegisterButtonCallbacks() {
    scratchOffImage->On<GeometryChanged>(*this, [this](GeometryChanged&) {
        BookEvents::ScratchOffPositionUpdated(scratchOffImage->PanelBox(), TopElement->PanelBox());
    });
    BookEvents::ScratchCardCleared.Add(*this, [this](int clearedPage) {
        if (clearedPage == pageIndex) HideScratchTutorialHand();
    });
    LessonEvents::DismissCurrentTooltip.Add(*this, [this] { tooltipLabel->SetText(""); });
}

void BookPageScratchOffView::PageFinishedEntering() {
    const bool isIntro = Tooltip && Tooltip->type == TooltipType::BookCoReadIntro;
    if (!isIntro || Tooltip->text.size() < 3) return;
    tooltipLabel->SetText(Tooltip->text[2]); // the other page shows the first two
    Tooltip.reset();
}

// --- The tutorial hand ---

void BookPageScratchOffView::ShowScratchTutorialHand() {
    if (isIllustrationHidden || isTutorialHandVisible) return;
    isTutorialHandVisible = true;
    scratchOffHand->SetDisplayed(false); // the hand drawn on the cover
    tutorialHand->Show();
    StartScratchAnimation();
}

void BookPageScratchOffView::HideScratchTutorialHand() {
    if (!isTutorialHandVisible) return;
    isTutorialHandVisible = false;
    scratchAnimation.Stop();
    tutorialHand->Hide();
    scratchOffHand->SetDisplayed(true);
}

// A hand moves down over the cover, then curves back to where it began.
void BookPageScratchOffView::StartScratchAnimation() {
    scratchAnimation.Stop();
    tutorialHand->SetTranslate({});
    tutorialHand->SetScale(1);

    TutorialHand* hand = tutorialHand.Get();
    auto scale = [hand](float end, Ease ease) {
        return Tweens::To([hand] { return hand->Scale(); }, [hand](float value) { hand->SetScale(value); },
                          end, ScratchAnimationDuration)
            .SetEase(ease);
    };
    auto moveX = [hand](float end, Ease ease) {
        return Tweens::To([hand] { return hand->Translate().x; },
                          [hand](float value) { hand->SetTranslateX(value); }, end, ScratchAnimationDuration)
            .SetEase(ease);
    };
    auto moveY = [hand](float end, Ease ease) {
        return Tweens::To([hand] { return hand->Translate().y; },
                          [hand](float value) { hand->SetTranslateY(value); }, end, ScratchAnimationDuration)
            .SetEase(ease);
    };
    Sequence rub;
    rub.Then(scale(ScratchTapUpScale, Ease::OutQuad))
        .Then(moveX(-20, Ease::InOutQuad))
        .With(moveY(-50, Ease::InOutQuad))
        .Then(scale(1, Ease::InOutQuad))
        .Wait(ScratchEntranceExitPause)
        .Then(moveX(-26, Ease::OutQuad))
        .With(moveY(-35, Ease::InQuad))
        .Then(moveX(-12, Ease::Linear))
        .With(moveY(-25, Ease::OutQuad))
        .Then(moveX(5, Ease::OutQuad))
        .With(moveY(-10, Ease::InQuad))
        .Then(moveX(0, Ease::OutQuad))
        .With(moveY(0, Ease::OutQuad))
        .Wait(ScratchEntranceExitPause)
        .SetLoops(Tween::Endless)
        .SetOwner(*this);
    scratchAnimation = rub;
}

// --- The drawing on the cover ---

// A child who is already rubbing doesn't need the moving hand either.
void BookPageScratchOffView::HideScratchIllustration() {
    HideScratchTutorialHand();
    if (isIllustrationHidden) return;
    isIllustrationHidden = true;
    for (auto& drawing : {scratchOffPath, scratchOffHand})
        UIElementTweenExtensions::TweenFade(drawing, 0, 0.1).SetEase(Ease::OutQuad);
}

void BookPageScratchOffView::HideScratchIllustrationInstantly() {
    isIllustrationHidden = true;
    for (auto& drawing : {scratchOffPath, scratchOffHand}) drawing->Style().opacity = 0;
}

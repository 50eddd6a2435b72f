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
    tooltipLabel->SetText(Tooltip->text[2]); // the first two texts are shown on the other page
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

static Tween ScaleHand(TutorialHand* hand, float end, Ease ease) {
    return Tweens::To([hand] { return hand->Scale(); }, [hand](float value) { hand->SetScale(value); }, end,
                      ScratchAnimationDuration)
        .SetEase(ease);
}

static Tween MoveHandX(TutorialHand* hand, float end, Ease ease) {
    return Tweens::To([hand] { return hand->Translate().x; },
                      [hand](float value) { hand->SetTranslateX(value); }, end, ScratchAnimationDuration)
        .SetEase(ease);
}

static Tween MoveHandY(TutorialHand* hand, float end, Ease ease) {
    return Tweens::To([hand] { return hand->Translate().y; },
                      [hand](float value) { hand->SetTranslateY(value); }, end, ScratchAnimationDuration)
        .SetEase(ease);
}

// A hand moves over the cover, touches it, and rubs in a curve back to where it began.
void BookPageScratchOffView::StartScratchAnimation() {
    scratchAnimation.Stop();
    tutorialHand->SetTranslate({});
    tutorialHand->SetScale(1);

    TutorialHand* hand = tutorialHand.Get();
    Sequence rub;
    rub.Then(ScaleHand(hand, ScratchTapUpScale, Ease::OutQuad)) // lifted
        .Then(MoveHandX(hand, -20, Ease::InOutQuad))
        .With(MoveHandY(hand, -50, Ease::InOutQuad))
        .Then(ScaleHand(hand, 1, Ease::InOutQuad)) // put down
        .Wait(ScratchEntranceExitPause)
        .Then(MoveHandX(hand, -26, Ease::OutQuad))
        .With(MoveHandY(hand, -35, Ease::InQuad))
        .Then(MoveHandX(hand, -12, Ease::Linear))
        .With(MoveHandY(hand, -25, Ease::OutQuad))
        .Then(MoveHandX(hand, 5, Ease::OutQuad))
        .With(MoveHandY(hand, -10, Ease::InQuad))
        .Then(MoveHandX(hand, 0, Ease::OutQuad))
        .With(MoveHandY(hand, 0, Ease::OutQuad))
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

#include "app/map_pages/LessonPreviewModalView.h"

#include "app/engagement/AnalyticsLocations.h"
#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonPreviewEvents.h"
#include "app/user/GrownupGuideUtil.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"

#include <fmt/core.h>

using Motion = UIElementTweenExtensions;

static constexpr float SmallScale = 0.9f;

void LessonPreviewModalView::SetVisualElements() {
    previewModal = TopElement->Q("PreviewModal");
    slideUnlock = Make<SlideUnlock>(TopElement->Q("SlideUnlock"));
    UIView::Hide();
}

void LessonPreviewModalView::RegisterButtonCallbacks() {
    TopElement->Q("Ground")->On<Click>(*this, [this](Click&) { Close(); });
    TopElement->Q<Button>("PrimaryButton")->Clicked.Add(*this, [this] {
        // A grown-ups' lesson can be started even while it's locked. As a preview, it doesn't change the
        // child's progress.
        const bool isPreview = lessonData->isGrownupLesson && lessonData->state == StoneState::LOCKED;
        CloseAndRequestLesson(isPreview);
    });
    TopElement->Q<Button>("SecondaryButton")->Clicked.Add(*this, [this] {
        CloseAndRequestLesson(/*isPreview*/ true);
    });
    slideUnlock->OnSlideUnlockComplete.Add(*this, [this] {
        CloseThen([index = lessonData->lessonIndex] {
            LessonPreviewEvents::LessonUnlockedEarly(index);
        }).Forget();
    });
    TopElement->Q<Button>("GrownupGuideReadNowButton")->Clicked.Add(*this, [this] {
        CloseThen([] {
            LessonPreviewEvents::ReadNowButtonClicked();
            LessonMapEvents::ClickedGrownupGuideButton(/*showGrownupGate*/ true,
                                                       GrownupGuideAnalyticsLocation::Preview);
        }).Forget();
    });
}

void LessonPreviewModalView::ShowWithLesson(LessonPreviewData data) {
    lessonData = std::move(data);
    Fill();
    Show();
    cover = Make<MapCover>();
}

void LessonPreviewModalView::Fill() {
    RemoveAddedClasses();
    const std::string title = lessonData->isGrownupLesson
                                  ? "Grownup Lesson"
                                  : fmt::format("Lesson {}", lessonData->humanReadableIndex);
    TopElement->Q<Label>("HeaderText")->SetText(title);
    TopElement->Q<Label>("LessonDescription")->SetText(lessonData->ProcessLessonDescription("#221750"));

    const auto status = lessonData->ClassnameAndTextForStatus();
    AddClasses(previewModal, status.classes);
    TopElement->Q<Label>("StatusText")->SetText(status.text);
    FillButton("PrimaryButton", lessonData->ClassesAndTextForPrimaryButton());
    FillButton("SecondaryButton", lessonData->ClassAndTextForSecondaryButton());
    TopElement->Q("AvatarIconImage")->Style().backgroundImage = Child()->GetAvatar();

    TopElement->Q("GrownupGuideCalloutContainer")->SetDisplayed(lessonData->HasGuidesToRead());
    TopElement->Q<Label>("GrownupGuideCountLabel")
        ->SetText(GrownupGuideUtil::UnreadText(int(lessonData->unreadGrownupGuideTaskTypes.size())));
}

void LessonPreviewModalView::FillButton(const std::string& name, const LessonPreviewData::Look& look) {
    AddClasses(TopElement->Q(name), look.classes);
    TopElement->Q<Label>(name + "Label")->SetText(look.text);
}

void LessonPreviewModalView::AddClasses(const Ref<Element>& element, const std::string& classes) {
    for (auto name : Words(classes)) element->AddClass(name);
    addedClasses.emplace_back(element, classes);
}

void LessonPreviewModalView::RemoveAddedClasses() {
    for (auto& [element, classes] : addedClasses)
        for (auto name : Words(classes)) element->RemoveClass(name);
    addedClasses.clear();
}

void LessonPreviewModalView::Show() {
    animation.Stop();
    UIView::Show();
    slideUnlock->ResetSlider();
    TopElement->Style().opacity = 0;
    previewModal->Style().scale = {SmallScale, SmallScale};
    animation = Sequence()
                    .Then(Motion::TweenFade(Top(), 1, 0.3))
                    .With(Motion::TweenScale(previewModal, 1, AnimationDuration).SetEase(Ease::OutBack))
                    .SetOwner(*this);
    buttonsDisabled = false;
}

void LessonPreviewModalView::Hide() {
    buttonsDisabled = true;
    animation.Stop();
    animation =
        Sequence()
            .Then(Motion::TweenFade(Top(), 0, 0.3).SetEase(Ease::InQuad))
            .With(Motion::TweenScale(previewModal, SmallScale, AnimationDuration).SetEase(Ease::InBack))
            .SetOwner(*this)
            .OnComplete([this] { UIView::Hide(); });
}

void LessonPreviewModalView::Close() {
    CloseThen([] { LessonPreviewEvents::CloseLessonPreview(); }).Forget();
}

void LessonPreviewModalView::CloseAndRequestLesson(bool isPreview) {
    CloseThen([index = lessonData->lessonIndex, isPreview] {
        LessonPreviewEvents::LessonRequested(index, isPreview);
    }).Forget();
}

Task<> LessonPreviewModalView::CloseThen(std::function<void()> action) {
    if (buttonsDisabled) co_return; // another tap is already closing the card
    Hide();                         // also disables the buttons
    co_await Delay(AnimationDuration * 1000);
    if (!IsAlive()) co_return;
    // The card's cover stays until `action` has opened a page with a cover of its own. The tabs and bars
    // would otherwise come back in between.
    const auto coverDuringAction = std::exchange(cover, {});
    action();
}

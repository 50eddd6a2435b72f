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
        const bool isPreview = lessonData->isGrownupLesson && lessonData->state == StoneState::LOCKED;
        LeaveFor([index = lessonData->lessonIndex, isPreview] {
            LessonPreviewEvents::LessonRequested(index, isPreview);
        }).Forget();
    });
    TopElement->Q<Button>("SecondaryButton")->Clicked.Add(*this, [this] {
        LeaveFor([index = lessonData->lessonIndex] {
            LessonPreviewEvents::LessonRequested(index, true);
        }).Forget();
    });
    slideUnlock->OnSlideUnlockComplete.Add(*this, [this] {
        LeaveFor([index = lessonData->lessonIndex] {
            LessonPreviewEvents::LessonUnlockedEarly(index);
        }).Forget();
    });
    TopElement->Q<Button>("GrownupGuideReadNowButton")->Clicked.Add(*this, [this] {
        LeaveFor([] {
            LessonPreviewEvents::ReadNowButtonClicked();
            LessonMapEvents::ClickedGrownupGuideButton(true, GrownupGuideAnalyticsLocation::Preview);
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
    for (auto& [element, classes] : std::exchange(givenClasses, {})) SetClasses(element, classes, false);
    TopElement->Q<Label>("HeaderText")
        ->SetText(lessonData->isGrownupLesson ? "Grownup Lesson"
                                              : fmt::format("Lesson {}", lessonData->humanReadableIndex));
    TopElement->Q<Label>("LessonDescription")->SetText(lessonData->ProcessLessonDescription("#221750"));

    const auto status = lessonData->ClassnameAndTextForStatus();
    SetClasses(previewModal, status.classes, true);
    TopElement->Q<Label>("StatusText")->SetText(status.text);
    FillButton("PrimaryButton", lessonData->ClassesAndTextForPrimaryButton());
    FillButton("SecondaryButton", lessonData->ClassAndTextForSecondaryButton());
    TopElement->Q("AvatarIconImage")->Style().backgroundImage = Child()->GetAvatar();

    TopElement->Q("GrownupGuideCalloutContainer")->SetDisplayed(lessonData->HasGuidesToRead());
    TopElement->Q<Label>("GrownupGuideCountLabel")
        ->SetText(GrownupGuideUtil::UnreadText(int(lessonData->unreadGrownupGuideTaskTypes.size())));
}

void LessonPreviewModalView::FillButton(const std::string& name, const LessonPreviewData::Look& look) {
    SetClasses(TopElement->Q(name), look.classes, true);
    TopElement->Q<Label>(name + "Label")->SetText(look.text);
}

void LessonPreviewModalView::SetClasses(const Ref<Element>& element, const std::string& classes, bool on) {
    for (auto name : Words(classes)) element->SetClass(name, on);
    if (on) givenClasses.emplace_back(element, classes);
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
    LeaveFor([] { LessonPreviewEvents::CloseLessonPreview(); }).Forget();
}

Task<> LessonPreviewModalView::LeaveFor(std::function<void()> tell) {
    if (buttonsDisabled) co_return;
    Hide();
    co_await Delay(AnimationDuration * 1000);
    if (!IsAlive()) co_return;
    const auto untilTold = std::exchange(cover, {}); // keeps the map covered until the next page covers it
    tell();
}

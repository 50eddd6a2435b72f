#include "app/activities/ActivityFakeVideoView.h"

#include "app/base/ChildDataHelpers.h"
#include "app/lessons/ActivityViews.h"
#include "app/media/LessonUserData.h"
#include "app/qvui/DialogDataModel.h"
#include "app/qvui/events/LessonEvents.h"

using Events = VideoPlayerEvents;

ACTIVITY_VIEW(ActivityFakeVideoView, NewLetter, NewSound, SoundSliderModeling, SoundSliderOnboardingModeling)

void ActivityFakeVideoView::SetVisualElements() {
    TopElement->AddClass("fullscreen"); // it has all the room between the bars
    managerId = RequestPlayer(LessonEvents::RequestInstantiateFakeVideoPlayer);
    videoPlayer = Make<VideoPlayerView>(TopElement->Q("VideoPlayer"));
    videoPlayer->SetManagerId(managerId);
    videoPlayer->SetCanScrub(false);
}

void ActivityFakeVideoView::OnDataUpdated() {
    show = Make<SlideShow>(*videoPlayer, managerId, Data().slides);
    videoPlayer->SetHasSkipButton(Data().hasSkipButton);
    videoPlayer->AddStyleToThumbnail(BackgroundClass());
    videoPlayer->SetVideoBackgroundStyle(BackgroundClass());
    Events::VideoDurationSet(managerId, show->Seconds());

    videoPlayer->Heed(Events::OpeningVideoPlayer, [this] {
        show->Rewind();
        LessonEvents::DismissCurrentTooltip();
    });
    videoPlayer->Heed(Events::PlayVideo, [this] { show->Play(); });
    videoPlayer->Heed(Events::PauseVideo, [this] { show->Pause(); });
    videoPlayer->Heed(Events::ClosingVideoPlayer, [this] {
        show->Stop();
        MarkComplete();
    });
    videoPlayer->Heed(Events::VideoFinished, [this] { MarkComplete(); });
    videoPlayer->Heed(Events::SkipVideo, [this] { OnSkipButtonPressed(); });
}

const char* ActivityFakeVideoView::BackgroundClass() const {
    switch (Data().taskType) {
    case TaskType::BlendingLetters:
        return "video-player__fake-video--blending-letters-bg-light-green";
    case TaskType::OnboardingDefault:
    case TaskType::HowToSoundSliders:
    case TaskType::HowToSoundingOutWords:
        return "video-player__fake-video--onboarding-bg-light-blue";
    case TaskType::SoundSliders:
        return "video-player__fake-video--onboarding-bg-salmon";
    default:
        return "bg-salmon";
    }
}

// --- Going on without it ---

struct ActivityFakeVideoView::SkipKind {
    bool LessonUserData::*wasSkipped;
    const Event<>& skipped;
    const char *name, *title, *message; // of the warning
};

auto ActivityFakeVideoView::Kind() const -> const SkipKind& {
    using User = LessonUserData;
    static constexpr const char* WhySliders =
        "Understanding how to use sound sliders to sound out words is a crucial part of our curriculum. We "
        "recommend watching this video before starting lessons with your child.";
    static const SkipKind blending{
        &User::BlendingLettersSkipped, LessonEvents::SkippedBlendingLetters, "skip_blending_letters",
        "Skip Blending Letters Introduction?",
        "Learning to blend letters together to form sounds is a foundational skill. We recommend watching "
        "these videos, even if they are a review for {child}."};
    static const SkipKind sliders{&User::SoundSliderSkipped, LessonEvents::SkippedSoundSlider,
                                  "skip_sound_slider", "Skip Sound Slider tutorial?", WhySliders};
    static const SkipKind soundingOut{&User::SoundSliderSkipped, LessonEvents::SkippedSoundSlider,
                                      "skip_sound_slider", "Skip Sounding Out Words tutorial?", WhySliders};
    static const SkipKind newLetter{
        &User::NewLetterSkipped, LessonEvents::SkippedNewLetter, "skip_new_letter",
        "Skip New Letter Introduction?",
        "Learning to recognize letters and say their sounds correctly is a foundational skill. We recommend "
        "watching these videos, even if they are a review for {child}."};
    switch (Data().taskType) {
    case TaskType::BlendingLetters:
        return blending;
    case TaskType::SoundSliders:
    case TaskType::HowToSoundSliders:
        return sliders;
    case TaskType::HowToSoundingOutWords:
        return soundingOut;
    default:
        return newLetter;
    }
}

bool ActivityFakeVideoView::WasSkippedBefore() const { return (*Data().UserData).*Kind().wasSkipped; }

void ActivityFakeVideoView::TriggerEvents(double transitionSeconds) {
    ActivityView::TriggerEvents(transitionSeconds);
    if (WasSkippedBefore()) MarkComplete();
}

void ActivityFakeVideoView::OnSkipButtonPressed() {
    if (WasSkippedBefore()) return ConfirmSkip();
    LessonEvents::VideoSkipWarningDisplayed(Kind().name);
    LessonEvents::OpenDialog({
        .Title = Kind().title,
        .MessageText = ChildDataHelpers::InsertChildNameLegacy(Kind().message, Data().UserData->ChildName),
        .FirstButtonText = "Play video",
        .FirstButtonSubtitle = "Recommended",
        .FirstButtonIconType = DialogButtonIconType::Play,
        .FirstButtonPressedHandler =
            [page = Ref(this)] {
                if (page) page->CancelSkip();
            },
        .SecondButtonText = "Skip video",
        .SecondButtonPressedHandler =
            [page = Ref(this)] {
                if (page) page->ConfirmSkip();
            },
        .ShouldCloseAfterResponse = true,
        .HideCloseButton = true,
    });
}

void ActivityFakeVideoView::ConfirmSkip() {
    MarkComplete();
    Kind().skipped();
    Events::ClosingVideoPlayer(managerId);
    LessonEvents::VideoSkipWarningConfirmed(Kind().name);
    LessonEvents::ActivityNextButtonPressed();
}

void ActivityFakeVideoView::CancelSkip() {
    Events::PlayVideo(managerId);
    LessonEvents::VideoSkipWarningCancelled(Kind().name);
}

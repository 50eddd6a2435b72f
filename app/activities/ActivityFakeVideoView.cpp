#include "app/activities/ActivityFakeVideoView.h"

#include "app/lessons/ActivityViews.h"
#include "app/qvui/events/LessonEvents.h"

ACTIVITY_VIEW(ActivityFakeVideoView, NewLetter, NewSound, SoundSliderModeling, SoundSliderOnboardingModeling)

using Player = VideoPlayerEvents;

void ActivityFakeVideoView::OnDataUpdated() {
    Hide(); // so that no player is shown if its slides are broken
    AddFilm(LessonEvents::RequestInstantiateFakeVideoPlayer);
    show = Make<SlideShow>(*videoPlayer, managerId, Data().slides);
    Show();
    videoPlayer->SetCanScrub(false);
    videoPlayer->SetHasSkipButton(Data().hasSkipButton);
    videoPlayer->AddStyleToThumbnail(BackgroundClass());
    videoPlayer->SetVideoBackgroundStyle(BackgroundClass());
    Player::VideoDurationSet(managerId, show->Seconds());

    videoPlayer->On(Player::OpeningVideoPlayer, [this] { show->Rewind(); });
    videoPlayer->On(Player::PlayVideo, [this] { show->Play(); });
    videoPlayer->On(Player::PauseVideo, [this] { show->Pause(); });
    videoPlayer->On(Player::ClosingVideoPlayer, [this] { show->Stop(); });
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

auto ActivityFakeVideoView::Kind() const -> const SkipKind& {
    static const SkipKind blending{.skipped = &LessonUserData::BlendingLettersSkipped,
                                   .analyticsName = "skip_blending_letters",
                                   .title = "Skip Blending Letters Introduction?",
                                   .message = DialogText::SkipBlendingLetters};
    static const SkipKind newLetter{.skipped = &LessonUserData::NewLetterSkipped,
                                    .analyticsName = "skip_new_letter",
                                    .title = "Skip New Letter Introduction?",
                                    .message = DialogText::SkipNewLetter};
    switch (Data().taskType) {
    case TaskType::BlendingLetters:
        return blending;
    case TaskType::SoundSliders:
    case TaskType::HowToSoundSliders:
    case TaskType::GrownupSoundSliders:
        return Sliders;
    case TaskType::HowToSoundingOutWords:
    case TaskType::GrownupSoundingOutWords:
        return SoundingOut;
    default:
        return newLetter;
    }
}

void ActivityFakeVideoView::RaiseSkipped() {
    const auto skipped = Kind().skipped;
    if (skipped == &LessonUserData::BlendingLettersSkipped)
        LessonEvents::SkippedBlendingLetters();
    else if (skipped == &LessonUserData::SoundSliderSkipped)
        LessonEvents::SkippedSoundSlider();
    else
        LessonEvents::SkippedNewLetter();
}

#include "app/activities/ActivityFakeVideoView.h"

#include "app/lessons/ActivityViews.h"
#include "app/qvui/events/LessonEvents.h"

ACTIVITY_VIEW(ActivityFakeVideoView, NewLetter, NewSound, SoundSliderModeling, SoundSliderOnboardingModeling)

using Player = VideoPlayerEvents;

void ActivityFakeVideoView::OnDataUpdated() {
    Hide(); // the page stays hidden if the slides are broken, since Make<SlideShow> then throws
    SetUpVideoPlayer(LessonEvents::RequestInstantiateFakeVideoPlayer);
    slideShow = Make<SlideShow>(*videoPlayer, managerId, Data().slides);
    Show();
    videoPlayer->SetCanScrub(false);
    videoPlayer->SetHasSkipButton(Data().hasSkipButton);
    videoPlayer->AddStyleToThumbnail(BackgroundClass());
    videoPlayer->SetVideoBackgroundStyle(BackgroundClass());
    Player::VideoDurationSet(managerId, slideShow->Seconds());

    videoPlayer->On(Player::OpeningVideoPlayer, [this] { slideShow->Rewind(); });
    videoPlayer->On(Player::PlayVideo, [this] { slideShow->Play(); });
    videoPlayer->On(Player::PauseVideo, [this] { slideShow->Pause(); });
    videoPlayer->On(Player::ClosingVideoPlayer, [this] { slideShow->Stop(); });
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
    switch (Data().taskType) {
    case TaskType::BlendingLetters:
        return BlendingLetters;
    case TaskType::SoundSliders:
    case TaskType::HowToSoundSliders:
    case TaskType::GrownupSoundSliders:
        return SoundSliders;
    case TaskType::HowToSoundingOutWords:
    case TaskType::GrownupSoundingOutWords:
        return SoundingOutWords;
    default:
        return NewLetter;
    }
}

void ActivityFakeVideoView::RaiseSkipped() { Kind().slideShowSkipped->Raise(); }

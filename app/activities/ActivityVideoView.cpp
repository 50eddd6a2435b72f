#include "app/activities/ActivityVideoView.h"

#include "app/lessons/ActivityViews.h"
#include "app/lessons/LessonsWarningDialogHelper.h"
#include "app/media/GrownupInstructionsView.h"
#include "app/media/LessonUserData.h"
#include "app/qvui/events/LessonEvents.h"

ACTIVITY_VIEW(ActivityVideoView, Video)

using Events = LessonEvents;
using Player = VideoPlayerEvents;

// What is said to those who skip a film for the first time.
struct ActivityVideoView::SkipKind {
    bool LessonUserData::*skipped;
    const char *analyticsName, *title, *message, *play, *skip;
};

const ActivityVideoView::SkipKind& ActivityVideoView::Kind() const {
    static constexpr const char* aboutSliders =
        "Understanding how to use sound sliders to sound out words is a crucial part of our curriculum. We "
        "recommend watching this video before starting lessons with your child.";
    static const SkipKind song{&LessonUserData::AbcSongSkipped,
                               "skip_abc",
                               "Skip Alphabet Song?",
                               "Learning through song is very helpful! We recommend watching this video at "
                               "the start of each lesson as an important warmup.",
                               "Play song",
                               "Skip song"};
    static const SkipKind sliders{&LessonUserData::SoundSliderSkipped,
                                  "skip_sound_slider",
                                  "Skip Sound Slider tutorial?",
                                  aboutSliders,
                                  "Play video",
                                  "Skip video"};
    static const SkipKind soundingOut{&LessonUserData::SoundSliderSkipped,
                                      "skip_sound_slider",
                                      "Skip Sounding Out Words tutorial?",
                                      aboutSliders,
                                      "Play video",
                                      "Skip video"};
    static const SkipKind story{&LessonUserData::SoundStorySkipped,
                                "skip_sound_story",
                                "Skip Sound Story?",
                                "Identifying individual letter sounds in spoken words is foundational for "
                                "learning to read and spell. We recommend watching these videos to support "
                                "that skill development.",
                                "Play video",
                                "Skip video"};
    switch (Data().videoNameKey) {
    case VideoNameKey::AbcSong:
        return song;
    case VideoNameKey::SoundSlidersIntro:
    case VideoNameKey::SliderTutorialOne:
        return sliders;
    case VideoNameKey::SliderTutorialTwo:
        return soundingOut;
    default:
        return story;
    }
}

bool ActivityVideoView::IsSkipped() const { return Data().UserData && *Data().UserData.*Kind().skipped; }

void ActivityVideoView::OnDataUpdated() {
    managerId = RequestPlayer(Events::RequestInstantiateVideoPlayer);
    TopElement->AddClass("fullscreen"); // it has all the room between the bars
    GrownupInstructions->Top()->Q("GrownupInstructionsBottomOffset")->AddClass("hide");
    videoPlayer = Make<VideoPlayerView>(TopElement->Q("Film"));
    videoPlayer->SetManagerId(managerId);
    videoPlayer->SetHasSkipButton(ActivityDataVideo::hasSkipButton);
    videoPlayer->SetThumbnail(Sprite(Resources::Load<Picture>(Data().thumbnail).Shared()));

    videoPlayer->Heed(Player::OpeningVideoPlayer, [] { Events::DismissCurrentTooltip(); });
    videoPlayer->Heed(Player::SkipVideo, [this] { OnSkipButtonPressed(); });
    videoPlayer->Heed(Player::ClosingVideoPlayer, [this] { MarkComplete(); });
    videoPlayer->Heed(Player::VideoFinished, [this] { MarkComplete(); });
    videoPlayer->Heed(Player::VideoPlayerErrorReceived, [] { ShowErrorDialog(); });

    Player::VideoNameKeySet(managerId, Data().videoNameKey);
    Player::VideoSpeedSet(managerId, Data().videoSpeedModifier);
}

void ActivityVideoView::AddTooltips(TooltipType type, const std::vector<std::string>& texts) {
    if (type == TooltipType::SayThisPartOutLoud && HasTexts(type, texts, 1))
        AddTooltip(texts[0], GrownupInstructions->TooltipAnchorTextboxBottomLeft(), TooltipCorner::TopLeft);
}

// Whoever knows it already needn't watch it again.
void ActivityVideoView::TriggerEvents(double transitionSeconds) {
    TypedActivityView::TriggerEvents(transitionSeconds);
    if (!IsComplete() && IsSkipped()) MarkComplete();
}

// --- Skipping ---

void ActivityVideoView::OnSkipButtonPressed() {
    if (IsSkipped()) return ConfirmSkip();
    const SkipKind& kind = Kind();
    Events::VideoSkipWarningDisplayed(kind.analyticsName);
    Events::OpenDialog({
        .Title = kind.title,
        .MessageText = kind.message,
        .FirstButtonText = kind.play,
        .FirstButtonSubtitle = "Recommended",
        .FirstButtonIconType = DialogButtonIconType::Play,
        .FirstButtonPressedHandler =
            [page = Ref<ActivityVideoView>(this)] {
                if (page) page->CancelSkip();
            },
        .SecondButtonText = kind.skip,
        .SecondButtonPressedHandler =
            [page = Ref<ActivityVideoView>(this)] {
                if (page) page->ConfirmSkip();
            },
        .ShouldCloseAfterResponse = true,
        .HideCloseButton = true,
    });
}

void ActivityVideoView::ConfirmSkip() {
    const std::string name = Kind().analyticsName;
    MarkComplete();
    Events::SkippedVideo(videoPlayer->VideoProgress(), Data().videoNameKey);
    Player::ClosingVideoPlayer(managerId);
    Events::VideoSkipWarningConfirmed(name);
    Events::ActivityNextButtonPressed();
}

void ActivityVideoView::CancelSkip() {
    Player::PlayVideo(managerId);
    Events::VideoSkipWarningCancelled(Kind().analyticsName);
}

// The page may be gone when somebody answers.
void ActivityVideoView::ShowErrorDialog() {
    LessonsWarningDialogHelper::ShowDownloadFailedDialog(
        [] {
            Events::AnalyticsLogVideoRetry();
            Events::ActivityBackButtonPressed(0);
            Events::VideoErrorReceived();
        },
        [] { Events::SkipTaskVideoNotDownloaded(); });
}

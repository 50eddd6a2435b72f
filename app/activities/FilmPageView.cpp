#include "app/activities/FilmPageView.h"

#include "app/lessons/LessonsWarningDialogHelper.h"
#include "app/media/GrownupInstructionsView.h"
#include "app/qvui/DialogDataModel.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/base/WhileAlive.h"

using Events = LessonEvents;
using Player = VideoPlayerEvents;

const FilmPageView::SkipKind FilmPageView::AlphabetSong{.skipped = &LessonUserData::AbcSongSkipped,
                                                        .analyticsName = "skip_abc",
                                                        .title = "Skip Alphabet Song?",
                                                        .message = DialogText::SkipAlphabetSong,
                                                        .play = "Play song",
                                                        .skip = "Skip song"};
const FilmPageView::SkipKind FilmPageView::SoundStory{.skipped = &LessonUserData::SoundStorySkipped,
                                                      .analyticsName = "skip_sound_story",
                                                      .title = "Skip Sound Story?",
                                                      .message = DialogText::SkipSoundStory};
const FilmPageView::SkipKind FilmPageView::NewLetter{.skipped = &LessonUserData::NewLetterSkipped,
                                                     .analyticsName = "skip_new_letter",
                                                     .title = "Skip New Letter Introduction?",
                                                     .message = DialogText::SkipNewLetter,
                                                     .slideShowSkipped = &Events::SkippedNewLetter};
const FilmPageView::SkipKind FilmPageView::BlendingLetters{.skipped = &LessonUserData::BlendingLettersSkipped,
                                                           .analyticsName = "skip_blending_letters",
                                                           .title = "Skip Blending Letters Introduction?",
                                                           .message = DialogText::SkipBlendingLetters,
                                                           .slideShowSkipped =
                                                               &Events::SkippedBlendingLetters};
const FilmPageView::SkipKind FilmPageView::SoundSliders{.skipped = &LessonUserData::SoundSliderSkipped,
                                                        .analyticsName = "skip_sound_slider",
                                                        .title = "Skip Sound Slider tutorial?",
                                                        .message = DialogText::SkipSlidersFilm,
                                                        .slideShowSkipped = &Events::SkippedSoundSlider};
const FilmPageView::SkipKind FilmPageView::SoundingOutWords{.skipped = &LessonUserData::SoundSliderSkipped,
                                                            .analyticsName = "skip_sound_slider",
                                                            .title = "Skip Sounding Out Words tutorial?",
                                                            .message = DialogText::SkipSlidersFilm,
                                                            .slideShowSkipped = &Events::SkippedSoundSlider};

void FilmPageView::SetUpVideoPlayer(const Event<int>& requestPlayer) {
    TopElement->AddClass("fullscreen"); // fills the space between the bars
    GrownupInstructions->FillSpaceBelow();
    managerId = NewPlayerId();
    requestPlayer(managerId);
    videoPlayer = Make<VideoPlayerView>(TopElement->Q("VideoPlayer"));
    videoPlayer->SetManagerId(managerId);

    videoPlayer->On(Player::OpeningVideoPlayer, [] { Events::DismissCurrentTooltip(); });
    videoPlayer->On(Player::SkipVideo, [this] { OnSkipButtonPressed(); });
    // Closing the film early also enables Next, so that nobody has to watch all of it.
    videoPlayer->On(Player::CloseButtonPressed, [this] { MarkComplete(); });
    videoPlayer->On(Player::VideoFinished, [this] { MarkComplete(); });
    videoPlayer->SetClosesWithPage();
    // Dialogs pause the film so that nobody misses any of it.
    Events::OpenDialog.Add(*this, [this](const DialogDataModel&) {
        if (videoPlayer->IsOpen()) Player::PauseVideo(managerId);
    });
}

void FilmPageView::TriggerEvents(double transitionSeconds) {
    ActivityView::TriggerEvents(transitionSeconds);
    if (!IsComplete() && IsSkipped()) MarkComplete();
}

bool FilmPageView::IsSkipped() const {
    const LessonUserData& userData = *Record->UserData;
    return userData.*Kind().skipped;
}

void FilmPageView::OnSkipButtonPressed() {
    if (IsSkipped()) return ConfirmSkip();
    const SkipKind& kind = Kind();
    Events::VideoSkipWarningDisplayed(kind.analyticsName);
    Events::OpenDialog({
        .Title = kind.title,
        .MessageText = Record->UserData->Personalize(TextOf(kind.message)),
        .FirstButtonText = kind.play,
        .FirstButtonSubtitle = "Recommended",
        .FirstButtonIconType = DialogButtonIconType::Play,
        .FirstButtonPressedHandler = WhileAlive(this, [this] { CancelSkip(); }),
        .SecondButtonText = kind.skip,
        .SecondButtonPressedHandler = WhileAlive(this, [this] { ConfirmSkip(); }),
        .ShouldCloseAfterResponse = true,
        .HideCloseButton = true,
    });
}

void FilmPageView::ConfirmSkip() {
    MarkComplete();
    RaiseSkipped();
    Player::ClosingVideoPlayer(managerId);
    Events::VideoSkipWarningConfirmed(Kind().analyticsName);
    Events::ActivityNextButtonPressed();
}

void FilmPageView::CancelSkip() {
    Player::PlayVideo(managerId);
    Events::VideoSkipWarningCancelled(Kind().analyticsName);
}

void FilmPageView::ShowErrorDialog() {
    Events::OpenDialog(LessonsWarningDialogHelper::DownloadFailedDialog(
        [] {
            Events::AnalyticsLogVideoRetry();
            // Leaves the task. Analytics always reports that as leaving the task's first page.
            Events::ActivityBackButtonPressed(/*pageIndex*/ 0);
            Events::VideoErrorReceived(); // downloads the film again
        },
        [] { Events::SkipTaskVideoNotDownloaded(); }));
}

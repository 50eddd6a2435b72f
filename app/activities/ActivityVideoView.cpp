#include "app/activities/ActivityVideoView.h"

#include "app/lessons/ActivityViews.h"
#include "app/media/GrownupInstructionsView.h"
#include "app/qvui/events/LessonEvents.h"

ACTIVITY_VIEW(ActivityVideoView, Video)

using Events = LessonEvents;
using Player = VideoPlayerEvents;

void ActivityVideoView::OnDataUpdated() {
    AddFilm(Events::RequestInstantiateVideoPlayer);
    videoPlayer->SetHasSkipButton(ActivityDataVideo::hasSkipButton);
    videoPlayer->SetThumbnail(Resources::Load<Picture>(Data().thumbnail));
    videoPlayer->On(Player::VideoPlayerErrorReceived, &ShowErrorDialog);
    Player::VideoNameKeySet(managerId, Data().videoNameKey);
    Player::VideoSpeedSet(managerId, Data().videoSpeedModifier);
}

void ActivityVideoView::AddTooltips(TooltipType type, const std::vector<std::string>& texts) {
    if (type == TooltipType::SayThisPartOutLoud && HasTexts(type, texts, 1))
        AddTooltip(Data().UserData->Personalize(texts[0]),
                   GrownupInstructions->TooltipAnchorTextboxBottomLeft(), TooltipCorner::TopLeft);
}

auto ActivityVideoView::Kind() const -> const SkipKind& {
    static const SkipKind song{.skipped = &LessonUserData::AbcSongSkipped,
                               .analyticsName = "skip_abc",
                               .title = "Skip Alphabet Song?",
                               .message = DialogText::SkipAlphabetSong,
                               .play = "Play song",
                               .skip = "Skip song"};
    static const SkipKind story{.skipped = &LessonUserData::SoundStorySkipped,
                                .analyticsName = "skip_sound_story",
                                .title = "Skip Sound Story?",
                                .message = DialogText::SkipSoundStory};
    const VideoNameKey film = Data().videoNameKey;
    if (film == VideoNameKey::SliderTutorialTwo) return SoundingOut;
    const auto skipped = LessonUserData::SkippedFlagFor(film);
    if (skipped == song.skipped) return song;
    if (skipped == Sliders.skipped) return Sliders;
    return story;
}

void ActivityVideoView::RaiseSkipped() {
    Events::SkippedVideo(videoPlayer->VideoProgress(), Data().videoNameKey);
}

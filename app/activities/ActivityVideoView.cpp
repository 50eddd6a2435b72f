#include "app/activities/ActivityVideoView.h"

#include "app/lessons/ActivityViews.h"
#include "app/media/GrownupInstructionsView.h"
#include "app/qvui/events/LessonEvents.h"

ACTIVITY_VIEW(ActivityVideoView, Video)

using Events = LessonEvents;
using Player = VideoPlayerEvents;

void ActivityVideoView::OnDataUpdated() {
    SetUpVideoPlayer(Events::RequestInstantiateVideoPlayer);
    videoPlayer->SetHasSkipButton(Data().hasSkipButton);
    videoPlayer->SetThumbnail(Resources::Load<Picture>(Data().thumbnail));
    videoPlayer->On(Player::VideoPlayerErrorReceived, &ShowErrorDialog);
    Player::VideoNameKeySet(managerId, Data().videoNameKey); // loads the film
    Player::VideoSpeedSet(managerId, Data().videoSpeedModifier);
}

void ActivityVideoView::AddTooltips(TooltipType type, const std::vector<std::string>& texts) {
    if (type == TooltipType::SayThisPartOutLoud && HasTexts(type, texts, 1))
        AddTooltip(Data().UserData->Personalize(texts[0]),
                   GrownupInstructions->TooltipAnchorTextboxBottomLeft(), TooltipCorner::TopLeft);
}

auto ActivityVideoView::Kind() const -> const SkipKind& {
    const VideoNameKey film = Data().videoNameKey;
    // This film shares its flag with those about sound sliders, but its dialog has another title.
    if (film == VideoNameKey::SliderTutorialTwo) return SoundingOutWords;
    const auto skipped = LessonUserData::SkippedFlagFor(film);
    if (skipped == AlphabetSong.skipped) return AlphabetSong;
    if (skipped == SoundSliders.skipped) return SoundSliders;
    return SoundStory;
}

void ActivityVideoView::RaiseSkipped() {
    Events::SkippedVideo(videoPlayer->VideoProgress(), Data().videoNameKey);
}

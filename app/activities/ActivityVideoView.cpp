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
    // Each film's kind has to name the same flag as LessonUserData::SkippedFlagFor.
    switch (Data().videoNameKey) {
    case VideoNameKey::AbcSong:
        return AlphabetSong;
    case VideoNameKey::SoundSlidersIntro:
    case VideoNameKey::SliderTutorialOne:
        return SoundSliders;
    case VideoNameKey::SliderTutorialTwo:
        return SoundingOutWords;
    default:
        return SoundStory;
    }
}

void ActivityVideoView::RaiseSkipped() {
    Events::SkippedVideo(videoPlayer->VideoProgress(), Data().videoNameKey);
}

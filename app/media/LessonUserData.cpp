#include "app/media/LessonUserData.h"

#include "app/base/ChildDataHelpers.h"
#include "app/qvui/events/LessonEvents.h"

void LessonUserData::Initialize() {
    LessonEvents::SkippedVideo.Add(this,
                                   [this](float, VideoNameKey film) { MarkSkipped(SkippedFlagFor(film)); });
    LessonEvents::SkippedNewLetter.Add(this, [this] { MarkSkipped(&LessonUserData::NewLetterSkipped); });
    LessonEvents::SkippedSoundSlider.Add(this, [this] { MarkSkipped(&LessonUserData::SoundSliderSkipped); });
    LessonEvents::SkippedBlendingLetters.Add(
        this, [this] { MarkSkipped(&LessonUserData::BlendingLettersSkipped); });
}

void LessonUserData::MarkSkipped(SkippedFlag flag) {
    this->*flag = true;
    Skipped(flag);
}

LessonUserData::SkippedFlag LessonUserData::SkippedFlagFor(VideoNameKey film) {
    switch (film) {
    case VideoNameKey::AbcSong:
        return &LessonUserData::AbcSongSkipped;
    case VideoNameKey::SoundSlidersIntro:
    case VideoNameKey::SliderTutorialOne:
    case VideoNameKey::SliderTutorialTwo:
        return &LessonUserData::SoundSliderSkipped;
    default: // all other films in lessons are sound stories
        return &LessonUserData::SoundStorySkipped;
    }
}

std::string LessonUserData::Personalize(std::string_view text) const {
    return ChildDataHelpers::InsertChildData(text, ChildName, ChildGender);
}

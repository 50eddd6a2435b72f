#include "app/media/LessonUserData.h"

#include "app/base/ChildDataHelpers.h"
#include "app/qvui/events/LessonEvents.h"

void LessonUserData::Initialize() {
    LessonEvents::SkippedVideo.Add(this,
                                   [this](float, VideoNameKey film) { this->*SkippedLike(film) = true; });
    LessonEvents::SkippedNewLetter.Add(this, [this] { NewLetterSkipped = true; });
    LessonEvents::SkippedSoundSlider.Add(this, [this] { SoundSliderSkipped = true; });
    LessonEvents::SkippedBlendingLetters.Add(this, [this] { BlendingLettersSkipped = true; });
}

bool LessonUserData::* LessonUserData::SkippedLike(VideoNameKey film) {
    switch (film) {
    case VideoNameKey::AbcSong:
        return &LessonUserData::AbcSongSkipped;
    case VideoNameKey::SoundSlidersIntro:
    case VideoNameKey::SliderTutorialOne:
    case VideoNameKey::SliderTutorialTwo:
        return &LessonUserData::SoundSliderSkipped;
    default:
        return &LessonUserData::SoundStorySkipped;
    }
}

std::string LessonUserData::Personalize(std::string_view text) const {
    return ChildDataHelpers::InsertChildData(text, ChildName, ChildGender);
}

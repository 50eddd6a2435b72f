#include "app/media/LessonUserData.h"

#include "app/base/ChildDataHelpers.h"
#include "app/qvui/events/LessonEvents.h"

void LessonUserData::Initialize() {
    LessonEvents::SkippedVideo.Add(this, [this](float, VideoNameKey film) { Skip(SkippedLike(film)); });
    LessonEvents::SkippedNewLetter.Add(this, [this] { Skip(&LessonUserData::NewLetterSkipped); });
    LessonEvents::SkippedSoundSlider.Add(this, [this] { Skip(&LessonUserData::SoundSliderSkipped); });
    LessonEvents::SkippedBlendingLetters.Add(this, [this] { Skip(&LessonUserData::BlendingLettersSkipped); });
}

void LessonUserData::Skip(bool LessonUserData::* what) {
    this->*what = true;
    Skipped(what);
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

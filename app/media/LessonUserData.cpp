#include "app/media/LessonUserData.h"

#include "app/base/ChildDataHelpers.h"
#include "app/base/VideoNameKey.h"
#include "app/qvui/events/LessonEvents.h"

void LessonUserData::Initialize() {
    LessonEvents::SkippedVideo.Add(this, [this](float, VideoNameKey key) {
        using enum VideoNameKey;
        bool isTutorial = key == SoundSlidersIntro || key == SliderTutorialOne || key == SliderTutorialTwo;
        (key == AbcSong ? AbcSongSkipped : isTutorial ? SoundSliderSkipped : SoundStorySkipped) = true;
    });
    LessonEvents::SkippedNewLetter.Add(this, [this] { NewLetterSkipped = true; });
    LessonEvents::SkippedSoundSlider.Add(this, [this] { SoundSliderSkipped = true; });
    LessonEvents::SkippedBlendingLetters.Add(this, [this] { BlendingLettersSkipped = true; });
}

std::string LessonUserData::Personalize(std::string_view text) const {
    return ChildDataHelpers::InsertChildData(text, ChildName, ChildGender);
}

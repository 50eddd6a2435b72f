#include "app/media/LessonUserData.h"
#include "app/qvui/events/LessonEvents.h"
#include "tests/engine/EngineTest.h"

using testing::ElementsAre;

TEST(LessonUserDataTest, PagesOfALessonKnowWhatWasSkipped) {
    auto data = Make<LessonUserData>("Mia", "female");
    auto skipped = [&] {
        return std::vector{data->AbcSongSkipped, data->SoundStorySkipped, data->NewLetterSkipped,
                           data->SoundSliderSkipped, data->BlendingLettersSkipped};
    };
    LessonEvents::SkippedVideo(0.5f, VideoNameKey::SoundStoryM);
    EXPECT_THAT(skipped(), ElementsAre(false, true, false, false, false));
    LessonEvents::SkippedVideo(0.5f, VideoNameKey::SliderTutorialTwo);
    EXPECT_THAT(skipped(), ElementsAre(false, true, false, true, false));
    LessonEvents::SkippedVideo(0.5f, VideoNameKey::AbcSong);
    LessonEvents::SkippedNewLetter();
    LessonEvents::SkippedBlendingLetters();
    EXPECT_THAT(skipped(), ElementsAre(true, true, true, true, true));
}

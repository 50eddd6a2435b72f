// LessonUserData: what all pages of an opened lesson know about the child, and what has been skipped there.
#pragma once

#include "app/base/VideoNameKey.h"
#include "engine/base/Kept.h"

class LessonUserData : public Kept {
public:
    std::string ChildName, ChildGender;
    // Skipped once, or in a lesson that is done already: no warning, and Next is open at once.
    bool AbcSongSkipped, SoundStorySkipped, NewLetterSkipped, SoundSliderSkipped, BlendingLettersSkipped;

    LessonUserData(std::string childName, std::string childGender, bool abcSongSkipped,
                   bool soundStorySkipped, bool newLetterSkipped, bool soundSliderSkipped,
                   bool blendingLettersSkipped)
        : ChildName(std::move(childName)), ChildGender(std::move(childGender)),
          AbcSongSkipped(abcSongSkipped), SoundStorySkipped(soundStorySkipped),
          NewLetterSkipped(newLetterSkipped), SoundSliderSkipped(soundSliderSkipped),
          BlendingLettersSkipped(blendingLettersSkipped) {}

    // Which of these holds for a film.
    static bool LessonUserData::* SkippedLike(VideoNameKey film);

    std::string Personalize(std::string_view text) const; // a text that speaks about the child

protected:
    void Initialize() override;
};

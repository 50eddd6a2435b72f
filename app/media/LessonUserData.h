// LessonUserData: what all pages of the open lesson know about the child and about what has been skipped.
#pragma once

#include "app/base/VideoNameKey.h"
#include "engine/base/Event.h"
#include "engine/base/Kept.h"

class LessonUserData : public Kept {
public:
    LessonUserData(std::string childName, std::string childGender)
        : ChildName(std::move(childName)), ChildGender(std::move(childGender)) {}

    std::string ChildName, ChildGender;
    // Skipped before, or the lesson is already done: there's no warning, and Next is enabled right away.
    bool AbcSongSkipped = false, SoundStorySkipped = false, NewLetterSkipped = false,
         SoundSliderSkipped = false, BlendingLettersSkipped = false;
    Event<bool LessonUserData::*> Skipped; // says which of these

    // Which of these applies to a film.
    static bool LessonUserData::* SkippedFlagFor(VideoNameKey film);

    std::string Personalize(std::string_view text) const; // fills in the child's name and pronouns

protected:
    void Initialize() override;

private:
    void MarkSkipped(bool LessonUserData::* flag);
};

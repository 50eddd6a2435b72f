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
    // True if the family has skipped such a part on this device before, or if the lesson is already done.
    // There's no warning then, and Next is enabled right away.
    bool AbcSongSkipped = false, SoundStorySkipped = false, NewLetterSkipped = false,
         SoundSliderSkipped = false, BlendingLettersSkipped = false;
    using SkippedFlag = bool LessonUserData::*; // points to one of the flags above
    Event<SkippedFlag> Skipped;                 // raised after the flag has been set

    static SkippedFlag SkippedFlagFor(VideoNameKey film); // never null

    std::string Personalize(std::string_view text) const; // fills in the child's name and pronouns

protected:
    void Initialize() override;

private:
    void MarkSkipped(SkippedFlag flag);
};

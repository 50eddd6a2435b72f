// LessonUserData: what all pages of an opened lesson know about the child, and what has been skipped there.
#pragma once

#include "app/base/VideoNameKey.h"
#include "engine/base/Event.h"
#include "engine/base/Kept.h"

class LessonUserData : public Kept {
public:
    LessonUserData(std::string childName, std::string childGender)
        : ChildName(std::move(childName)), ChildGender(std::move(childGender)) {}

    std::string ChildName, ChildGender;
    // Skipped once, or in a lesson that is done already: no warning, and Next is open at once.
    bool AbcSongSkipped = false, SoundStorySkipped = false, NewLetterSkipped = false,
         SoundSliderSkipped = false, BlendingLettersSkipped = false;
    Event<bool LessonUserData::*> Skipped; // which of these

    // Which of these holds for a film.
    static bool LessonUserData::* SkippedLike(VideoNameKey film);

    std::string Personalize(std::string_view text) const; // a text that speaks about the child

protected:
    void Initialize() override;

private:
    void Skip(bool LessonUserData::* what);
};

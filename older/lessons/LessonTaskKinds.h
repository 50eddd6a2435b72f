// LessonTaskKinds: names, colors and sounds for the kinds of tasks on the older pages, from UI/Lessons/Task
// Kinds.
#pragma once

#include "engine/assets/DataAsset.h"
#include "engine/draw/Picture.h"
#include "engine/sound/SoundClip.h"

ENUM(LessonTaskType, ALPHABET_SONG, LETTER_REVIEW, NEW_LETTER, SOUND_STORY, SAYING_WORDS, SAYING_SOUNDS,
     RHYMING, BLENDING_LETTERS, LETTER_WRITING, WORD_WRITING, QUICK_CHECK, WORD_READING, BOOK,
     READING_COMPREHENSION, REWARD, ONBOARDING_1, ONBOARDING_2, ONBOARDING_3, ONBOARDING_4, ONBOARDING_5,
     ONBOARDING_6, ONBOARDING_7, NEW_SOUND, ProgramOverview, LessonsMadeEasy, SoundSliders)

struct LessonTaskKind {
    LessonTaskType type = LessonTaskType::ALPHABET_SONG;
    std::string name = "Unknown", description = "Unknown";
    Color color{1, 0, 0, 1};
    Sprite picture; // on its card and when it opens
    Asset<SoundClip> spokenName;

    void Fields(Archive& archive);
};

class LessonTaskKinds : public DataAsset {
public:
    static const LessonTaskKind& Of(LessonTaskType type);

    void Fields(Archive& archive) override { archive(Content, kinds); }

private:
    std::vector<LessonTaskKind> kinds;
};

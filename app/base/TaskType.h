// TaskType: the types of tasks in a lesson.
#pragma once

#include "engine/base/Enum.h"

ENUM(TaskType, AlphabetSong, NewLetter, LetterReview, BlendingLetters, SoundStory, SayingSounds, Rhyming,
     SayingWords, SpellingAndWriting, Book, BookComprehension, WordReading, QuickCheck, NewSound,
     LetterWriting, OnboardingDefault, OnboardingOneImage, ProgramOverview, LessonsMadeEasy, SoundSliders,
     Spelling, WordParts, HowToSoundSliders, HowToSoundingOutWords, GrownupIntroduction, GrownupSoundSliders,
     GrownupSoundingOutWords, GrownupBooks, GrownupSightWords, GrownupLongVowels, GrownupDigraphs)

// Tutorials for children who start in the middle of the curriculum.
ENUM(ConditionalTaskType, None, SoundSlidersTutorial, SoundingOutWordsTutorial)

// Guides about teaching, for grown-ups to read. TaskType ends with the same guides, in the same order.
ENUM(GrownupGuideTaskType, Introduction, SoundSliders, SoundingOutWords, Books, SightWords, LongVowels,
     Digraphs)
constexpr bool IsGuide(TaskType type) { return type >= TaskType::GrownupIntroduction; }

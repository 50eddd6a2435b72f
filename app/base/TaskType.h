// TaskType: the kinds of tasks that a lesson is made of.
#pragma once

#include "engine/base/Enum.h"

ENUM(TaskType, AlphabetSong, NewLetter, LetterReview, BlendingLetters, SoundStory, SayingSounds, Rhyming,
     SayingWords, SpellingAndWriting, Book, BookComprehension, WordReading, QuickCheck, NewSound,
     LetterWriting, OnboardingDefault, OnboardingOneImage, ProgramOverview, LessonsMadeEasy, SoundSliders,
     Spelling, WordParts, HowToSoundSliders, HowToSoundingOutWords, GrownupIntroduction, GrownupSoundSliders,
     GrownupSoundingOutWords, GrownupBooks, GrownupSightWords, GrownupLongVowels, GrownupDigraphs)

// Tutorials for children who start in the middle.
ENUM(ConditionalTaskType, None, SoundSlidersTutorial, SoundingOutWordsTutorial)

// Guides about teaching, for grown-ups to read. They are the last kinds of tasks, too, in the same order.
ENUM(GrownupGuideTaskType, Introduction, SoundSliders, SoundingOutWords, Books, SightWords, LongVowels,
     Digraphs)
constexpr bool IsGuide(TaskType type) { return type >= TaskType::GrownupIntroduction; }

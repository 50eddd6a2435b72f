// The questions for a new family, and their answers.
#pragma once

#include "engine/base/Enum.h"

ENUM(MotivationQuestion, PreparingForSchool, WorriedWontBeTaughtAtSchool, StrugglingReader,
     SpecialBondingExperience, Homeschooling, SomethingElse, HeadStart, StayInvolved)
ENUM(MainChallengeQuestion, FirstTime, LackOfTime, TooExpensive, IneffectivePrograms,
     LackOfMotivationFromChild, SomethingElse)
ENUM(LearningAtSchoolQuestion, Yes, NotReally, NotYet, Homeschooled)
ENUM(LearningAtSchoolMethodQuestion, Phonics, WholeLanguage, BalancedLiteracy, DontKnow, NotYet)
ENUM(HowDidYouHearQuestion, FriendsAndFamily, AppStore, Facebook, TikTok, Instagram, TvStreaming, Google,
     Youtube, Radio, NewsArticleBlog, Podcast)
ENUM(LearningStartedQuestion, AtSchool, AtHome, Both, NotYet)
ENUM(ReadingStageQuestion, JustStarting, LettersAndSounds, BlendingSounds, Sentences, Independent, NotSure)
ENUM(LearningDifferencesQuestion, No, Adhd, Dyslexia, Autism, Another, RatherNotSay, NotSure)
ENUM(ScreenUseQuestion, Alone, WithParent, Depends)
ENUM(FocusDurationQuestion, LessThanFive, FiveToTen, TenToTwenty, MoreThanTwenty, Depends)
ENUM(StayEngagedQuestion, VisualsOrAnimations, FunSongs, InteractiveGames, TouchingOrTapping,
     HandsOnActivities)

// How well the app suits the child, as far as the answers tell.
ENUM(ReadinessStatus, PerfectFit, Warning, Default)

// DialogText: explanations for the grown-up in dialogs. The texts are in content/Data/Dialogs.xml.
#pragma once

#include "engine/base/Enum.h"

ENUM(DialogText, SkipSlidersFilm, SkipAlphabetSong, SkipSoundStory, SkipBlendingLetters, SkipNewLetter,
     UnlockLessonEarly, UnreadGuide, ResumeAtWordReading, ResumeOrRestart, ExitLessonEarly, TakeBreak,
     CoReadGraduation, FilmStillComes, FilmNeedsNetwork, FilmFailed, TooEasyTakeAssessment, TooEasyGoOn,
     TooHardTakeAssessment, TooHardRepeat, TooHardReadAgain, SkipAssessment, ExitAssessment, NoLettersYet,
     CurriculumUpdate, CurriculumUpdateWithShift, TeachersHaveNoPanel, UpdateApp, UpdateOtherDevices,
     DiskFull, FolderClosed, NoNetwork, LogOutWithoutEmail)

std::string TextOf(DialogText text);

// The account as stored by the app's first versions. MigrateGrownupRequest converts it to the current format.
#pragma once

#include "app/user/ChildModel.h"

struct BookData {
    int LastBookRead = 0;
    std::string LastPage;
    int64_t LastReadDT = 0; // Unix seconds
    FIELDS(LastBookRead, LastPage, LastReadDT)
};

struct ChildData {
    int ChildID = 0;
    std::string ChildsName, ChildsGender, DateOfBirth;
    int AvatarNumber = 0;
    bool IsCurrent = false, IsArchived = false;

    int Lesson = 0, NextLesson = 1; // the first lesson that isn't completed, and the one after it
    int Task = 0, Activity = 0;
    std::string LessonSuffix = "0";
    int LastLessonCompleted = -1, LastLessonRewardsRewarded = -1;
    int64_t StartLessonDT = 0, CompletedLessonDT = 0, NextLessonDT = 0; // Unix seconds
    int OnboardingLessonsPassed = 0;
    std::vector<bool> OnboardingLessonsCompleted = std::vector<bool>(4);

    int LastBookRead = -1, MaxAvailableBook = -1;
    int LastSoundStoryEarned = 0, CharactersUnlocked = -1, PlayedVavoroVazurs = 0;
    std::vector<int> AvailableGames, LettersEarned;
    bool ViewedAppIntro = false, HasRegisteredInQuestionnaire = false, HasCompletedQuestionnaire = false;

    void RecordStartLesson(int lessonNumber);
    // Completes the current lesson, unless lessonCompleted is an earlier one. The next lesson unlocks
    // tomorrow, or immediately after the very first one.
    void RecordCompletedLesson(int lessonCompleted);
    void RecordCompletedLessonZero();
    void RecordLessonRewardsRewarded(int lesson);
    void RecordReadBook(int bookNumber);
    void UnlockAll(); // for staff

    Asset<Picture> GetAvatar() const;
    std::string GetPronounPersonalLowerCase() const;     // she
    std::string GetPronounLowerCase() const;             // her, as in "read with her"
    std::string GetPossessivePronounInLowerCase() const; // her, as in "her book"
    std::string ToString() const;

    FIELDS(ChildID, ChildsName, ChildsGender, DateOfBirth, AvatarNumber, IsCurrent, IsArchived, Lesson,
           NextLesson, Task, Activity, LessonSuffix, LastLessonCompleted, LastLessonRewardsRewarded,
           StartLessonDT, CompletedLessonDT, NextLessonDT, OnboardingLessonsPassed,
           OnboardingLessonsCompleted, LastBookRead, MaxAvailableBook, LastSoundStoryEarned,
           CharactersUnlocked, PlayedVavoroVazurs, AvailableGames, LettersEarned, ViewedAppIntro,
           HasRegisteredInQuestionnaire, HasCompletedQuestionnaire)
};

struct GrownupData {
    std::string GrownupGuid, EmailAddr;
    int CohortID = 0, CurrentChild = 0;
    int NumChildrenRaw = 0, NumberOfArchivedChildren = 0;
    bool ViewedIntroMovie = false, FTUECompleted = false, WatchedLessonOnboarding = false;

    int NumChildren() const { return NumChildrenRaw - NumberOfArchivedChildren; }
    void AddChildAmount(int value) { NumChildrenRaw += value; }
    std::string ToString() const;

    FIELDS(GrownupGuid, EmailAddr, CohortID, CurrentChild, NumChildrenRaw, NumberOfArchivedChildren,
           ViewedIntroMovie, FTUECompleted, WatchedLessonOnboarding)
};

// The format between GrownupData and the current GrownupModel.
struct UserModel {
    int grownupId = -1;
    std::string grownupGuid, emailAddr, emailStatus;
    int cohortId = 0;
    ChildList children;
    std::string currentChildId;
    int teacherId = 0; // 1 or higher for teachers
    std::string teacherName;
    std::string pin; // never stored
    std::string loginType;
    int districtId = 0;

    int GrownupId() const { return teacherId >= 1 ? teacherId : grownupId; }
    bool IsActiveUser() const { return GrownupId() >= 0; }
    bool HasChildren() const { return !children.empty(); }

    FIELDS(grownupId, grownupGuid, emailAddr, emailStatus, cohortId, children, currentChildId, teacherId,
           teacherName, loginType, districtId)
};

#include "older/records/AccountRecords.h"

#include "app/base/ChildDataHelpers.h"
#include "engine/base/Log.h"
#include "engine/device/Calendar.h"

#include <algorithm>
#include <numeric>

void ChildData::RecordStartLesson(int lessonNumber) {
    if (lessonNumber == Lesson) StartLessonDT = Clock::UnixSeconds();
}

void ChildData::RecordCompletedLesson(int lessonCompleted) {
    if (lessonCompleted < Lesson) return;
    using namespace std::chrono;
    const auto hourOfDay = floor<hours>(Calendar::Now().time_since_epoch()) % days(1);
    // The next lesson unlocks in the first hour of the next day: after a lesson at 17:40, that's 0:40.
    // There's no wait after the very first lesson.
    const seconds untilNextLesson = Lesson == 0 ? hours(0) : hours(24) - hourOfDay;
    StartLessonDT = CompletedLessonDT = Clock::UnixSeconds();
    NextLessonDT = CompletedLessonDT + untilNextLesson.count();
    Task = 0;
    LastLessonCompleted = Lesson;
    ++Lesson;
    NextLesson = Lesson + 1;
}

void ChildData::RecordCompletedLessonZero() {
    if (OnboardingLessonsPassed == 0) OnboardingLessonsPassed = 1;
}

void ChildData::RecordLessonRewardsRewarded(int lesson) {
    LastLessonRewardsRewarded = std::max(LastLessonRewardsRewarded, lesson);
}

void ChildData::RecordReadBook(int bookNumber) { LastBookRead = std::max(LastBookRead, bookNumber); }

void ChildData::UnlockAll() {
    constexpr int HighestLesson = 99, HighestBook = 60;
    Log::Info("{} unlocked everything.", ChildID);
    Lesson = LastLessonCompleted = CharactersUnlocked = HighestLesson;
    LessonSuffix = std::to_string(HighestLesson);
    LastBookRead = MaxAvailableBook = HighestBook;
    OnboardingLessonsPassed = 5;
    OnboardingLessonsCompleted.assign(4, true);
    Task = 0;
    StartLessonDT = NextLessonDT = 0;
    LettersEarned.resize(26);
    std::iota(LettersEarned.begin(), LettersEarned.end(), 0);
}

Asset<Picture> ChildData::GetAvatar() const { return ChildDataHelpers::GetAvatar(AvatarNumber); }

std::string ChildData::GetPronounPersonalLowerCase() const {
    return ChildDataHelpers::GenderToPronoun(ChildsGender, PronounType::Subject);
}
std::string ChildData::GetPronounLowerCase() const {
    return ChildDataHelpers::GenderToPronoun(ChildsGender, PronounType::Object);
}
std::string ChildData::GetPossessivePronounInLowerCase() const {
    return ChildDataHelpers::GenderToPronoun(ChildsGender, PronounType::Possessive);
}

std::string ChildData::ToString() const {
    return fmt::format("{}, ID: {}, isArchived: {}. Lesson: {}, Gender: {}, OnboardingLessonsPassed: {}",
                       ChildsName, ChildID, IsArchived, Lesson, ChildsGender, OnboardingLessonsPassed);
}

std::string GrownupData::ToString() const {
    return fmt::format("Grownup Data: GUID: {}, Email: {}, CohortID: {}", GrownupGuid, EmailAddr, CohortID);
}

#include "app/user/ChildModel.h"

#include "app/base/ChildDataHelpers.h"
#include "app/base/HelpersAndExtensions.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/user/SaveDataMigrator.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/device/Calendar.h"
#include "engine/device/Device.h"

#include <fmt/core.h>

ChildModel::ChildModel() : childsId(NewGuid()), curriculumVersion(SaveDataMigrator::GetLatestVersion()) {}

void ChildModel::Fields(Archive& archive) {
    static const FieldNames names(
        "userId, childsId, childsName, childsGender, childsAge, avatarNumber, childsClassCode, "
        "childsReadinessResponses, placementLessonIndex, lastLessonSurveyResponse, teacherId, teacherName, "
        "settings, currentLessonIndex, currentTaskIndex, curriculumVersion, lastLessonCompletedStamp");
    int lesson = currentLessonIndex, task = currentTaskIndex;
    int version = archive.IsReading() ? 0 : CurriculumVersion();
    archive.Each(names, userId, childsId, childsName, childsGender, childsAge, avatarNumber, childsClassCode,
                 readinessResponses, placementLessonIndex, lastLessonSurveyResponse, teacherId, teacherName,
                 settings, lesson, task, version, lastLessonCompletedStamp);
    if (!archive.IsReading()) return;
    HelpersAndExtensions::Shorten(childsName);
    HelpersAndExtensions::Shorten(teacherName);
    SetCurrentLessonIndex(lesson);
    SetCurrentTaskIndex(task);
    curriculumVersion = version;
}

bool ChildModel::IsCompleted() const {
    return !childsId.empty() && !childsName.empty() && !childsGender.empty() && !childsAge.empty();
}

static std::string Pronoun(const std::string& gender, PronounType type, bool capitalize) {
    const std::string pronoun = ChildDataHelpers::GenderToPronoun(gender, type);
    return capitalize ? HelpersAndExtensions::CapitalizeFirstLetter(pronoun) : pronoun;
}
std::string ChildModel::GetSubjectivePronoun(bool capitalize) const {
    return Pronoun(childsGender, PronounType::Subject, capitalize);
}
std::string ChildModel::GetObjectivePronoun(bool capitalize) const {
    return Pronoun(childsGender, PronounType::Object, capitalize);
}
std::string ChildModel::GetPossessivePronoun(bool capitalize) const {
    return Pronoun(childsGender, PronounType::Possessive, capitalize);
}

Asset<Picture> ChildModel::GetAvatar() const { return ChildDataHelpers::GetAvatar(avatarNumber); }
Asset<Picture> ChildModel::GetPinAvatar() const { return ChildDataHelpers::GetPinAvatar(avatarNumber); }

std::string ChildModel::ToString() const {
    const auto known = [](const std::string& text) { return text.empty() ? "null" : text; };
    return fmt::format("Name: {}\nID: {}\nGender: {}\nAge: {}\nAvatar: {}\nLesson Index: {}\nTask Index: {}",
                       known(childsName), known(childsId), known(childsGender), childsAge, avatarNumber,
                       currentLessonIndex, currentTaskIndex);
}

// --- Progress ---

void ChildModel::SetCurrentLessonIndex(int index) {
    currentLessonIndex = std::max(index, 0);
    const Ref<LessonDataManager> lessons = LessonDataManager::I();
    const auto sequence = lessons ? lessons->LessonSequence() : Asset<LessonSequenceSO>();
    if (sequence && sequence->LessonCount() > 0)
        currentLessonIndex = std::min(currentLessonIndex, sequence->LessonCount());
}

int ChildModel::CurrentLessonID() const {
    return LessonDataManager::I()->LessonSequence()->GetLesson(currentLessonIndex).id;
}

void ChildModel::ResetProgress() {
    ClearTimerForLessonUnlock();
    SetCurrentLessonIndex(0);
    SetCurrentTaskIndex(0);
    SetLastOpenedLessonIndex(-1);
    SetLastCompletedLessonToNow();
}

void ChildModel::SetLastCompletedLessonToNow() {
    lastLessonCompletedStamp = std::max(Clock::UnixSeconds(), lastLessonCompletedStamp + 1);
}

void ChildModel::TakeProgress(const ChildModel& other) {
    currentLessonIndex = other.currentLessonIndex;
    currentTaskIndex = other.currentTaskIndex;
    curriculumVersion = other.curriculumVersion;
    placementLessonIndex = other.placementLessonIndex;
    lastLessonCompletedStamp = std::max(lastLessonCompletedStamp, other.lastLessonCompletedStamp);
}

// --- Known only to this device ---

int ChildModel::LastOpenedLessonIndex() const {
    return UnsyncedDataPersistence::GetLastOpenedLessonIndex(childsId);
}
void ChildModel::SetLastOpenedLessonIndex(int index) const {
    UnsyncedDataPersistence::SetLastOpenedLessonIndex(childsId, index);
}
int ChildModel::VavoroVazurPlays() const { return UnsyncedDataPersistence::GetVavoroVazurPlays(childsId); }
void ChildModel::SetVavoroVazurPlays(int plays) const {
    UnsyncedDataPersistence::SetVavoroVazurPlays(childsId, plays);
}
int64_t ChildModel::StartLessonDT() const { return UnsyncedDataPersistence::GetStartLessonDT(childsId); }
void ChildModel::SetStartLessonDT(int64_t time) const {
    UnsyncedDataPersistence::SetStartLessonDT(childsId, time);
}
int64_t ChildModel::NextLessonDT() const {
    // Lessons open at midnight. What lies further ahead was written while the device's clock was wrong.
    static constexpr int64_t LongestWait = 2 * 24 * 60 * 60;
    const int64_t time = UnsyncedDataPersistence::GetNextLessonDT(childsId);
    return time > Clock::UnixSeconds() + LongestWait ? 0 : time;
}
void ChildModel::SetNextLessonDT(int64_t time) const {
    UnsyncedDataPersistence::SetNextLessonDT(childsId, time);
}

void ChildModel::RecordStartLesson(int lessonId) const {
    const auto sequence = LessonDataManager::I()->LessonSequence();
    if (sequence->IsCurrentLesson(sequence->GetIndexOfLesson(lessonId)))
        SetStartLessonDT(Clock::UnixSeconds());
}

void ChildModel::StartTimerForNextLessonUnlock() const {
    SetStartLessonDT(Clock::UnixSeconds());
    SetNextLessonDT(
        std::chrono::floor<std::chrono::seconds>(Calendar::NextMidnight()).time_since_epoch().count());
}

void ChildModel::ClearTimerForLessonUnlock() const {
    SetStartLessonDT(Clock::UnixSeconds());
    SetNextLessonDT(Clock::UnixSeconds());
}

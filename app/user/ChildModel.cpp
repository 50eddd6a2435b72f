#include "app/user/ChildModel.h"

#include "app/base/ChildDataHelpers.h"
#include "app/base/HelpersAndExtensions.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/user/SaveDataMigrator.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/device/Calendar.h"
#include "engine/device/Device.h"

#include <fmt/core.h>

#include <tuple>

ChildModel::ChildModel() : childsId(NewGuid()), curriculumVersion(SaveDataMigrator::GetLatestVersion()) {}

// Limits an index to the sequence of lessons, if it's loaded. The number of lessons is valid, too: it means
// that all are done.
static int LimitToSequence(int lessonIndex) {
    const Ref<LessonDataManager> lessons = LessonDataManager::I();
    const auto sequence = lessons ? lessons->LessonSequence() : Asset<LessonSequenceSO>();
    const int count = sequence ? sequence->LessonCount() : 0;
    const int index = std::max(lessonIndex, 0);
    return count > 0 ? std::min(index, count) : index;
}

void ChildModel::Fields(Archive& archive) {
    EACH_FIELD(archive, userId, childsId, childsName, childsGender, childsAge, avatarNumber, childsClassCode,
               placementLessonIndex, lastLessonSurveyResponse, teacherId, teacherName, settings,
               lastLessonCompletedStamp, lessonNumber);
    // In the file, lastSeenOnServer and lastSent still have their previous names.
    archive("agreed", lastSeenOnServer);
    archive("told", lastSent);
    archive("currentLessonIndex", place.lesson);
    archive("currentTaskIndex", place.task);
    archive("childsReadinessResponses", readinessResponses);
    int version = archive.IsReading() ? 0 : CurriculumVersion(); // stays 0 if there's none to read
    archive("curriculumVersion", version);
    if (!archive.IsReading()) return;
    curriculumVersion = version;
    place = {LimitToSequence(place.lesson), std::max(place.task, 0)};
    // Older app versions didn't store the server's place, so assume that it's the same as this device's.
    if (lastSeenOnServer.place.lesson < 0) lastSeenOnServer = {place, StampedPlace::Guessed};
}

bool ChildModel::IsCompleted() const {
    return !childsId.empty() && !childsName.empty() && !childsGender.empty() && !childsAge.empty();
}

int ChildModel::TrueReadinessResponseCount() const {
    return int(std::ranges::count(readinessResponses, true, &ReadinessResponse::response));
}
void ChildModel::AddReadinessResponses(const std::vector<ReadinessResponse>& responses) {
    readinessResponses.insert(readinessResponses.end(), responses.begin(), responses.end());
}

std::chrono::year_month_day ChildModel::GetApproximateDateOfBirth(float ageInYears) {
    const std::chrono::hours age(int(ageInYears * 365 * 24));
    return Calendar::Date(std::chrono::floor<std::chrono::days>(Calendar::Now() - age));
}

void ChildModel::ImportSerializedFields(const ChildModel& incomingChild) {
    childsName = incomingChild.childsName;
    childsGender = incomingChild.childsGender;
    childsAge = incomingChild.childsAge;
    avatarNumber = incomingChild.avatarNumber;
    childsClassCode = incomingChild.childsClassCode;
    readinessResponses = incomingChild.readinessResponses;
    place = incomingChild.place;
    lastLessonCompletedStamp = incomingChild.lastLessonCompletedStamp;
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
                       CurrentLessonIndex(), CurrentTaskIndex());
}

std::string TextOf(const ChildList& children) {
    std::string text;
    for (auto& child : children) text += "**Child " + child->childsId + "**\n" + child->ToString() + "\n";
    return text;
}

std::strong_ordering SyncedChildDataComparer::Compare(const ChildHandle& x, const ChildHandle& y) {
    if (!x || !y) return bool(x) <=> bool(y);
    const auto synced = [](const ChildModel& child) {
        return std::tuple(child.childsId, child.childsName, child.childsGender, child.childsAge,
                          child.avatarNumber, child.CurrentLessonIndex(), child.CurrentTaskIndex());
    };
    return synced(*x) <=> synced(*y);
}

// --- Progress ---

void ChildModel::SetCurrentLessonIndex(int index) { place.lesson = LimitToSequence(index); }

int ChildModel::CurrentLessonID() const {
    return LessonDataManager::I()->LessonSequence()->GetLesson(CurrentLessonIndex()).id;
}

bool ChildModel::IsFromNewerApp() const { return CurriculumVersion() > SaveDataMigrator::GetLatestVersion(); }

void ChildModel::MoveTo(LessonPlace next) {
    place = {LimitToSequence(next.lesson), std::max(next.task, 0)};
    SetLastCompletedLessonToNow();
}

void ChildModel::ForceSetCurrentLessonIndex(int lessonIndex) {
    MoveTo({lessonIndex, 0});
    SetLastOpenedLessonIndex(lessonIndex - 1);
}

void ChildModel::ResetProgress() {
    ClearTimerForLessonUnlock();
    ForceSetCurrentLessonIndex(0);
}

void ChildModel::SetLastCompletedLessonToNow() {
    lastLessonCompletedStamp = std::max(Clock::UnixSeconds(), lastLessonCompletedStamp + 1);
}

void ChildModel::CopyProgress(const ChildModel& other) {
    place = other.place;
    curriculumVersion = other.curriculumVersion;
    placementLessonIndex = other.placementLessonIndex;
}

void ChildModel::CopyLocalData(const ChildModel& other) {
    ChildOfThisDevice& localData = *this;
    localData = other; // copies only the fields of ChildOfThisDevice
    lastLessonCompletedStamp = std::max(lastLessonCompletedStamp, other.lastLessonCompletedStamp);
}

// --- Known only to this device ---

static int64_t NextMidnight() {
    return std::chrono::floor<std::chrono::seconds>(Calendar::NextMidnight()).time_since_epoch().count();
}

int ChildModel::LastOpenedLessonIndex() const {
    return UnsyncedDataPersistence::GetLastOpenedLessonIndex(childsId);
}
void ChildModel::SetLastOpenedLessonIndex(int index) const {
    UnsyncedDataPersistence::SetLastOpenedLessonIndex(childsId, index);
}
int64_t ChildModel::StartLessonDT() const { return UnsyncedDataPersistence::GetStartLessonDT(childsId); }
void ChildModel::SetStartLessonDT(int64_t time) const {
    UnsyncedDataPersistence::SetStartLessonDT(childsId, time);
}
int64_t ChildModel::NextLessonDT() const {
    const int64_t time = UnsyncedDataPersistence::GetNextLessonDT(childsId);
    return time > NextMidnight() ? 0 : time; // it's only later if the clock or time zone has changed
}
bool ChildModel::IsNextLessonTimelocked() const { return Clock::UnixSeconds() < NextLessonDT(); }
void ChildModel::SetNextLessonDT(int64_t time) const {
    UnsyncedDataPersistence::SetNextLessonDT(childsId, time);
}

bool ChildModel::ShouldRewardCompletedLesson() const {
    const auto& [child, lesson] = TemporaryData().LessonToReward;
    return child.Get() == this && lesson == LastCompletedLessonIndex();
}
void ChildModel::SetLessonToReward(int index) const {
    TemporaryData().LessonToReward = {Users().GetChildById(childsId), index};
}

void ChildModel::RecordStartLesson(int lessonId) const {
    const auto sequence = LessonDataManager::I()->LessonSequence();
    if (sequence->IsCurrentLesson(sequence->GetIndexOfLesson(lessonId)))
        SetStartLessonDT(Clock::UnixSeconds());
}

void ChildModel::StartTimerForNextLessonUnlock() const {
    SetStartLessonDT(Clock::UnixSeconds());
    SetNextLessonDT(NextMidnight());
}

void ChildModel::ClearTimerForLessonUnlock() const {
    SetStartLessonDT(Clock::UnixSeconds());
    SetNextLessonDT(Clock::UnixSeconds());
}

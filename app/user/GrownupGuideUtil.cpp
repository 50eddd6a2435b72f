#include "app/user/GrownupGuideUtil.h"

#include "app/curriculum/LessonData.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"

#include <fmt/core.h>

#include <stdexcept>

static auto AllGuides() {
    return GrownupGuideUtil::GetGrownupGuideCurriculum()->All<GrownupGuideDataObjectSO>();
}

std::optional<GrownupGuideTaskType> GrownupGuideUtil::GetNullableGrownupGuideTaskType(TaskType type) {
    if (type == TaskType::HowToSoundSliders) return GrownupGuideTaskType::SoundSliders;
    if (type == TaskType::HowToSoundingOutWords) return GrownupGuideTaskType::SoundingOutWords;
    if (!IsGuide(type)) return std::nullopt;
    return GrownupGuideTaskType(int(type) - int(TaskType::GrownupIntroduction));
}

std::optional<GrownupGuideTaskType>
GrownupGuideUtil::GetNullableGrownupGuideTaskType(ConditionalTaskType type) {
    if (type == ConditionalTaskType::SoundSlidersTutorial) return GrownupGuideTaskType::SoundSliders;
    if (type == ConditionalTaskType::SoundingOutWordsTutorial) return GrownupGuideTaskType::SoundingOutWords;
    return std::nullopt;
}

TaskType GrownupGuideUtil::GetTaskType(GrownupGuideTaskType grownupGuideTaskType) {
    if (const auto type = FindEnum<TaskType>("Grownup" + EnumName(grownupGuideTaskType))) return *type;
    throw std::out_of_range(
        fmt::format("grownupGuideTaskType: Unsupported enum value {}", int(grownupGuideTaskType)));
}

// Returns 1 if the list of guides can't be loaded.
int GrownupGuideUtil::GetPositionInList(GrownupGuideTaskType type) {
    const TaskType taskType = GetTaskType(type);
    const auto guideLesson = LessonDataManager::I()->GetGrownupGuideLessonSO();
    if (!guideLesson) return 1;
    const auto guides = LessonData::Load(guideLesson->lesson.GetNewTemplateResourcesPath());
    if (!guides) return 1;
    const auto guide = std::ranges::find(guides->tasks, taskType, [](auto& task) { return task->type; });
    return int(guide - guides->tasks.begin()) + 1;
}

int GrownupGuideUtil::GetUnlockIndexForGrownupTaskType(TaskType taskType) {
    if (auto guide = GetNullableGrownupGuideTaskType(taskType))
        return GetUnlockIndexForGrownupTaskType(*guide);
    throw std::invalid_argument(
        fmt::format("taskType: TaskType '{}' is not a valid GrownupGuide task type", EnumName(taskType)));
}

int GrownupGuideUtil::GetUnlockIndexForGrownupTaskType(GrownupGuideTaskType type) {
    std::optional<int> index;
    for (auto& [lesson, guide] : AllGuides())
        if (guide->taskType == type) index = lesson; // the last one counts
    if (index) return *index;
    throw std::out_of_range(fmt::format("No GrownupGuideDataObjectSO found for {}", EnumName(type)));
}

Asset<UnlockCurriculumSo> GrownupGuideUtil::GetGrownupGuideCurriculum() {
    return LessonDataManager::I()->GrownupGuideCurriculum();
}

bool GrownupGuideUtil::IsGrownupTaskTypeComplete(TaskType type) {
    auto guide = GetNullableGrownupGuideTaskType(type);
    return guide && IsGrownupTaskTypeComplete(*guide);
}
bool GrownupGuideUtil::IsGrownupTaskTypeComplete(GrownupGuideTaskType type) {
    return Users().IsTeacher() || Users().Grownup().CompletedGrownupGuides.contains(type);
}
bool GrownupGuideUtil::IsGrownupTaskTypeUnlocked(TaskType type) {
    auto guide = GetNullableGrownupGuideTaskType(type);
    return guide && IsGrownupTaskTypeUnlocked(*guide);
}
bool GrownupGuideUtil::IsGrownupTaskTypeUnlocked(GrownupGuideTaskType type) {
    return Users().IsTeacher() || Users().Grownup().UnlockedGrownupGuides.contains(type);
}

std::vector<GrownupGuideTaskType> GrownupGuideUtil::GetAllUnreadGrownupTaskTypes() {
    std::vector<GrownupGuideTaskType> unread;
    for (auto guide : Users().Grownup().UnlockedGrownupGuides)
        if (!IsGrownupTaskTypeComplete(guide)) unread.push_back(guide);
    return unread;
}

std::string GrownupGuideUtil::UnreadText(int count) { return fmt::format("{} Unread Guides", count); }

int GrownupGuideUtil::GetUnreadGrownupGuideExpectedDurationInMinutes() {
    int minutes = 0;
    for (auto& [lesson, guide] : AllGuides())
        if (IsGrownupTaskTypeUnlocked(guide->taskType) && !IsGrownupTaskTypeComplete(guide->taskType))
            minutes += guide->expectedDurationInMinutes;
    return minutes;
}

std::optional<std::string> GrownupGuideUtil::GetGrownupGuideTaskSubtitle(TaskType type) {
    if (!IsTaskTypeGrownupGuide(type)) return std::nullopt;
    if (Users().IsTeacher()) return ""; // teachers don't earn guides: they have all of them from the start
    try {
        const int lesson = LessonDataManager::LessonNumber(GetUnlockIndexForGrownupTaskType(type));
        return fmt::format("{} at Lesson {}", IsGrownupTaskTypeUnlocked(type) ? "Earned" : "Unlocks", lesson);
    } catch (const std::exception& error) {
        Log::Error("Error getting unlock index for grownup guide task type {}: {}", EnumName(type),
                   error.what());
        return std::nullopt;
    }
}

// Updates the unlocked guides and those that count as read. Both change before this waits for the server,
// since another family may have signed in by the time it replies.
Task<> GrownupGuideUtil::SetUnlockedGrownupTasksFromChildData() {
    UserManager& users = Users();
    if (users.IsTeacher()) {
        co_await WhenAll({users.SetAllGrownupGuidesUnlocked(), users.SetAllGrownupGuidesCompleted()});
        co_return;
    }
    // The first two guides are unlocked from the start, and never count as unread.
    GuideSet neverUnread = {GrownupGuideTaskType::Introduction, GrownupGuideTaskType::SoundSliders};
    GuideSet unlocked = users.Grownup().CompletedGrownupGuides; // a guide that was read stays unlocked
    unlocked.insert(neverUnread.begin(), neverUnread.end());
    for (auto& [lesson, guide] : AllGuides())
        if (lesson < users.CurrentChild()->CurrentLessonIndex()) unlocked.insert(guide->taskType);
    // SoundingOutWords never counts as unread, either: the lessons have a tutorial about the same thing.
    if (unlocked.contains(GrownupGuideTaskType::SoundingOutWords))
        neverUnread.insert(GrownupGuideTaskType::SoundingOutWords);
    co_await WhenAll(
        {users.SetUnlockedGrownupGuideTasks(unlocked), users.SetGrownupGuideTasksComplete(neverUnread)});
}

#include "app/lessons/OpenedLesson.h"

#include "app/base/ChildDataHelpers.h"
#include "app/base/HelpersAndExtensions.h"
#include "app/base/PrefsUtil.h"
#include "app/curriculum/ConditionalTaskDataPlacementAssessment.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/lessons/LessonAssetManager.h"
#include "app/media/LessonUserData.h"
#include "app/user/SuggestedActivityCompletionService.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/draw/Picture.h"

#include <fmt/format.h>

// --- Opening ---

Held<OpenedLesson> OpenedLesson::Open(const ConditionalTasks& tutorials) {
    auto opened = Make<OpenedLesson>();
    return opened->Load(tutorials) ? opened : nullptr;
}

bool OpenedLesson::Load(const ConditionalTasks& tutorials) {
    child = Users().CurrentChild();
    if (!child) return false;
    index = std::max(child->LastOpenedLessonIndex(), GrownupGuideUtil::LessonIndex);
    if (IsGrownupGuideLesson()) {
        const auto guides = LessonDataManager::I()->GetGrownupGuideLessonSO();
        if (!guides) return false;
        lesson = guides->lesson;
    } else {
        const auto sequence = LessonDataManager::I()->LessonSequence();
        if (!sequence || sequence->LessonCount() == 0) return false;
        index = sequence->ClampLessonIndex(index);
        lesson = sequence->GetLesson(index);
    }
    auto file = LessonData::Load(lesson.GetNewTemplateResourcesPath());
    if (!file || file->tasks.empty()) return false;
    data = std::move(*file);

    AddTutorials(tutorials);
    if (IsCurrentLesson() && !IsPreviewMode()) currentTaskIndex = child->CurrentTaskIndex();
    MakeTasks();
    return true;
}

void OpenedLesson::AddTutorials(const ConditionalTasks& tutorials) {
    std::vector<int> joined; // positions in the file where tutorials were added
    for (auto& tutorial : tutorials) {
        const std::string key = TaskData::GetConditionalTaskPrefsKey(tutorial->ConditionalTaskType);
        const auto* place =
            tutorial->GetValidCondition(child->placementLessonIndex, index, LessonOfTutorial(key));
        if (!place) continue;
        auto file = LessonData::Load("Lessons/ConditionalTasks/" + tutorial->TaskTemplateName);
        if (!file || file->tasks.empty()) continue;
        const int before = int(std::ranges::count_if(joined, [&](int at) { return at <= place->TaskIndex; }));
        const int at = std::clamp(place->TaskIndex + before, 0, int(data.tasks.size()));
        data.tasks.insert(data.tasks.begin() + at, file->tasks.front());
        joined.push_back(place->TaskIndex);
    }
}

// The lesson in which the child completed the tutorial, or -1. A record without a child's id may be a
// sibling's, so it only shows that this lesson has the tutorial.
int OpenedLesson::LessonOfTutorial(const std::string& key) const {
    const int lessonOfChild = PrefsUtil::GetConditionalTaskCompletedIndex(key + "_" + child->childsId);
    const bool isMarkedHere = PrefsUtil::GetConditionalTaskCompletedIndex(key) == index;
    return lessonOfChild < 0 && isMarkedHere ? index : lessonOfChild;
}

void OpenedLesson::MakeTasks() {
    currentTaskIndex = std::clamp(currentTaskIndex, 0, int(data.tasks.size()) - 1);
    for (int i = 0; i < int(data.tasks.size()); ++i) {
        auto& task = tasks.emplace_back(Make<LessonTask>());
        task->taskData = data.tasks[i];
        task->id = i;
        task->picture =
            Resources::Load<Picture>(fmt::format("Lessons/Tasks/{}/{}", task->KindName(), data.lessonName));
        if (task->taskData->IsGrownupGuideTask()) {
            task->isCompleted = GrownupGuideUtil::IsGrownupTaskTypeComplete(task->Type());
            task->isUnlocked = GrownupGuideUtil::IsGrownupTaskTypeUnlocked(task->Type());
            task->taskSubtitle = GrownupGuideUtil::GetGrownupGuideTaskSubtitle(task->Type()).value_or("");
        }
        LessonAssetManager::PreloadAudioAssets(task->taskData->requiredSoundFiles);
        LessonAssetManager::PreloadTaskTitleVoiceOverAssets(task->Type());
    }
    MarkTasks();
}

bool OpenedLesson::MarkTasks() {
    bool hasChanged = false;
    for (auto& task : tasks) {
        if (task->taskData->IsGrownupGuideTask()) continue;
        const bool isActive = task->id == currentTaskIndex;
        const bool isCompleted =
            !IsPreviewMode() && (index < child->CurrentLessonIndex() || task->id < currentTaskIndex);
        hasChanged = hasChanged || task->isActiveTask != isActive || task->isCompleted != isCompleted;
        task->isActiveTask = isActive;
        task->isCompleted = isCompleted;
    }
    return hasChanged;
}

// --- Lesson details ---

std::string OpenedLesson::ChildName() const {
    return child->childsName.empty() ? ChildModel::DefaultChildName : child->childsName;
}

std::string OpenedLesson::Personalize(std::string_view text) const {
    return ChildDataHelpers::InsertChildData(text, child->childsName, child->childsGender);
}

std::string OpenedLesson::Description() const {
    return StringExtensions::RemoveRichTextTags(Personalize(lesson.description));
}

Ref<LessonTask> OpenedLesson::Task(int taskIndex) const {
    if (taskIndex < 0 || taskIndex >= int(tasks.size())) return {};
    return tasks[taskIndex];
}

int OpenedLesson::FindTask(int placeInFile, std::optional<TaskType> type) const {
    for (int i = std::max(placeInFile, 0); i < int(tasks.size()); ++i)
        if (tasks[i]->Type() == type) return i;
    return placeInFile;
}

// Once a family has skipped something, there's no warning the next time.
static constexpr struct {
    bool LessonUserData::* skipped;
    bool (*wasWarned)();
    void (*remember)();
} skips[] = {{&LessonUserData::AbcSongSkipped, &PrefsUtil::HasAbcSkipWarningBeenSeen,
              &PrefsUtil::RecordAbcSkipWarningSeen},
             {&LessonUserData::SoundStorySkipped, &PrefsUtil::HasSoundStorySkipWarningBeenSeen,
              &PrefsUtil::RecordSoundStorySkipWarningSeen},
             {&LessonUserData::NewLetterSkipped, &PrefsUtil::HasNewLetterSkipWarningBeenSeen,
              &PrefsUtil::RecordNewLetterSkipWarningSeen},
             {&LessonUserData::SoundSliderSkipped, &PrefsUtil::HasSoundSliderSkipWarningBeenSeen,
              &PrefsUtil::RecordSoundSliderSkipWarningSeen},
             {&LessonUserData::BlendingLettersSkipped, &PrefsUtil::HasBlendingLettersSkipWarningBeenSeen,
              &PrefsUtil::RecordBlendingLettersSkipWarningSeen}};

Held<LessonUserData> OpenedLesson::MakeUserData() const {
    auto userData = Make<LessonUserData>(ChildName(), child->childsGender);
    for (auto& skip : skips) (*userData).*skip.skipped = !IsCurrentLessonOrLater() || skip.wasWarned();
    userData->Skipped.Add(*userData, [](bool LessonUserData::* what) {
        std::ranges::find(skips, what, [](auto& skip) { return skip.skipped; })->remember();
    });
    return userData;
}

bool OpenedLesson::IsPreviewMode() const { return TemporaryData().PreviewLessonId == lesson.id; }
bool OpenedLesson::IsCurrentLessonOrLater() const { return index >= child->CurrentLessonIndex(); }
bool OpenedLesson::IsCurrentLesson() const { return index == child->CurrentLessonIndex(); }

std::string OpenedLesson::ReadableNumber() const {
    return std::to_string(LessonDataManager::LessonNumber(index));
}

// --- Progress ---

bool OpenedLesson::CanOpen(int taskIndex) const {
    return IsPreviewMode() || !IsCurrentLessonOrLater() || taskIndex <= currentTaskIndex;
}

void OpenedLesson::SetTaskIndex(int taskIndex) {
    if (IsPreviewMode() || !IsCurrentLessonOrLater()) return;
    currentTaskIndex = taskIndex;
    MarkTasks();
    if (IsChildThere() && IsCurrentLesson()) Users().SetCurrentTaskIndex(taskIndex).Forget();
}

bool OpenedLesson::IsChildThere() const { return Users().CurrentChild().Shared() == child; }

bool OpenedLesson::CatchUp() {
    if (IsPreviewMode()) return false;
    if (IsCurrentLesson())
        currentTaskIndex =
            std::max(currentTaskIndex, std::min(child->CurrentTaskIndex(), int(tasks.size()) - 1));
    return MarkTasks();
}

void OpenedLesson::CompleteTask(int taskIndex) {
    auto task = Task(taskIndex);
    const TaskData& record = *task->taskData;
    if (!lesson.IsOnboarding() && IsCurrentLessonOrLater() && taskIndex == 0 && !task->isCompleted)
        child->SetStartLessonDT(Clock::UnixSeconds());
    if (const std::string key = record.GetConditionalTaskPrefsKey(); !key.empty())
        PrefsUtil::SetConditionalTaskCompleted(key + "_" + child->childsId, index);

    const auto markRead = [](auto type) {
        if (const auto guide = GrownupGuideUtil::GetNullableGrownupGuideTaskType(type))
            Users().SetGrownupGuideTaskComplete(*guide).Forget();
    };
    markRead(record.conditionalTaskType);
    if (record.IsGrownupGuideTask()) {
        markRead(record.type);
        task->isCompleted = true;
    }

    // Cards only count the lesson's own tasks, not its tutorials.
    const auto isOwn = [](auto& each) {
        return each->taskData->conditionalTaskType == ConditionalTaskType::None;
    };
    if (IsChildThere() && isOwn(task))
        SuggestedActivityCompletionService::TryMarkTaskCompleted(
            index, int(std::count_if(tasks.begin(), tasks.begin() + taskIndex, isOwn)));
}

void OpenedLesson::Complete() {
    if (IsPreviewMode() || !IsCurrentLesson()) return;
    for (auto& task : tasks) task->isCompleted = true;
    if (!lesson.IsOnboarding()) {
        child->SetLessonToReward(index);
        PrefsUtil::ClearChildCompletedSuggestedActivities(child->childsId);
        TemporaryData().PendingSuggestedActivityIndex.reset();
    }
    Users().SetLessonComplete(index, child->childsId).Forget();
    PrefsUtil::SetTakeBreakDialogSeenForCurrentLesson(child->childsId, false);
}

int OpenedLesson::TaskToShow() const {
    if (!IsGrownupGuideLesson()) return currentTaskIndex;
    int lastUnlocked = 0;
    for (auto& task : tasks) {
        if (task->isUnlocked && !task->isCompleted) return task->id;
        if (task->isUnlocked) lastUnlocked = task->id;
    }
    return lastUnlocked;
}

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
    if (!child || !FindLesson()) return false;
    auto file = LessonData::Load(lesson.GetNewTemplateResourcesPath());
    if (!file || file->tasks.empty()) return false;
    data = std::move(*file);

    AddTutorials(tutorials);
    if (IsCurrentLesson() && !IsPreviewMode()) currentTaskIndex = child->CurrentTaskIndex();
    MakeTasks();
    return true;
}

bool OpenedLesson::FindLesson() {
    index = std::max(child->LastOpenedLessonIndex(), GrownupGuideUtil::LessonIndex); // guides come first
    if (IsGrownupGuideLesson()) {
        const auto guides = LessonDataManager::I()->GetGrownupGuideLessonSO();
        if (!guides) return false;
        lesson = guides->lesson;
        return true;
    }
    const auto sequence = LessonDataManager::I()->LessonSequence();
    if (!sequence || sequence->LessonCount() == 0) return false;
    index = sequence->ClampLessonIndex(index);
    lesson = sequence->GetLesson(index);
    return true;
}

void OpenedLesson::AddTutorials(const ConditionalTasks& tutorials) {
    std::vector<int> usedIndexes; // the indexes in the lesson's file where tutorials have been added
    for (auto& tutorial : tutorials) {
        const std::string key = TaskData::GetConditionalTaskPrefsKey(tutorial->ConditionalTaskType);
        const auto* condition =
            tutorial->GetValidCondition(child->placementLessonIndex, index, LessonOfTutorial(key));
        if (!condition) continue;
        auto file = LessonData::Load("Lessons/ConditionalTasks/" + tutorial->TaskTemplateName);
        if (!file || file->tasks.empty()) continue;

        const int indexInFile = condition->TaskIndex;
        // Each tutorial that has been added before this index has moved everything after it by one.
        const auto earlierTutorials =
            std::ranges::count_if(usedIndexes, [&](int used) { return used <= indexInFile; });
        const int taskIndex = std::clamp(indexInFile + int(earlierTutorials), 0, int(data.tasks.size()));
        data.tasks.insert(data.tasks.begin() + taskIndex, file->tasks.front());
        usedIndexes.push_back(indexInFile);
    }
}

// The lesson in which the child completed the tutorial, or -1. A record without a child's id may be a
// sibling's, so it only shows that this lesson has the tutorial.
int OpenedLesson::LessonOfTutorial(const std::string& key) const {
    const int lessonOfChild = PrefsUtil::GetConditionalTaskCompletedIndex(key + "_" + child->childsId);
    if (lessonOfChild >= 0) return lessonOfChild;
    const int lessonOfAnyChild = PrefsUtil::GetConditionalTaskCompletedIndex(key);
    return lessonOfAnyChild == index ? index : -1;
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
    UpdateTaskStates();
}

bool OpenedLesson::UpdateTaskStates() {
    bool hasChanged = false;
    for (auto& task : tasks) {
        if (task->taskData->IsGrownupGuideTask()) continue;
        const bool isActive = task->id == currentTaskIndex;
        const bool isDone = !IsCurrentLessonOrLater() || task->id < currentTaskIndex;
        const bool isCompleted = isDone && !IsPreviewMode();
        if (task->isActiveTask != isActive || task->isCompleted != isCompleted) hasChanged = true;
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

int OpenedLesson::FindTask(int indexInFile, std::optional<TaskType> type) const {
    if (!type) return indexInFile;
    for (int i = std::max(indexInFile, 0); i < int(tasks.size()); ++i)
        if (tasks[i]->Type() == *type) return i;
    return indexInFile;
}

static void RecordSkipWarningSeen(bool LessonUserData::* skipped) {
    if (skipped == &LessonUserData::AbcSongSkipped) PrefsUtil::RecordAbcSkipWarningSeen();
    if (skipped == &LessonUserData::SoundStorySkipped) PrefsUtil::RecordSoundStorySkipWarningSeen();
    if (skipped == &LessonUserData::NewLetterSkipped) PrefsUtil::RecordNewLetterSkipWarningSeen();
    if (skipped == &LessonUserData::SoundSliderSkipped) PrefsUtil::RecordSoundSliderSkipWarningSeen();
    if (skipped == &LessonUserData::BlendingLettersSkipped) PrefsUtil::RecordBlendingLettersSkipWarningSeen();
}

// Once a family has skipped something, there's no warning the next time.
Held<LessonUserData> OpenedLesson::MakeUserData() const {
    auto userData = Make<LessonUserData>(ChildName(), child->childsGender);
    const bool isLessonDone = !IsCurrentLessonOrLater();
    userData->AbcSongSkipped = isLessonDone || PrefsUtil::HasAbcSkipWarningBeenSeen();
    userData->SoundStorySkipped = isLessonDone || PrefsUtil::HasSoundStorySkipWarningBeenSeen();
    userData->NewLetterSkipped = isLessonDone || PrefsUtil::HasNewLetterSkipWarningBeenSeen();
    userData->SoundSliderSkipped = isLessonDone || PrefsUtil::HasSoundSliderSkipWarningBeenSeen();
    userData->BlendingLettersSkipped = isLessonDone || PrefsUtil::HasBlendingLettersSkipWarningBeenSeen();
    userData->Skipped.Add(*userData, &RecordSkipWarningSeen);
    return userData;
}

bool OpenedLesson::IsPreviewMode() const { return TemporaryData().PreviewLessonId == lesson.id; }
bool OpenedLesson::IsCurrentLessonOrLater() const { return index >= child->CurrentLessonIndex(); }
bool OpenedLesson::IsCurrentLesson() const { return index == child->CurrentLessonIndex(); }

std::string OpenedLesson::ReadableNumber() const {
    return std::to_string(LessonDataManager::LessonNumber(index));
}

// --- Progress ---

bool OpenedLesson::CanOpen(int taskIndex) const { return !TracksProgress() || taskIndex <= currentTaskIndex; }

void OpenedLesson::SetTaskIndex(int taskIndex) {
    if (!TracksProgress()) return;
    currentTaskIndex = taskIndex;
    UpdateTaskStates();
    if (IsChildThere() && IsCurrentLesson()) Users().SetCurrentTaskIndex(taskIndex).Forget();
}

bool OpenedLesson::IsChildThere() const { return Users().CurrentChild().Shared() == child; }

bool OpenedLesson::CatchUp() {
    if (IsPreviewMode()) return false;
    if (IsCurrentLesson()) {
        const int lastTaskIndex = int(tasks.size()) - 1;
        const int syncedTaskIndex = std::min(child->CurrentTaskIndex(), lastTaskIndex);
        currentTaskIndex = std::max(currentTaskIndex, syncedTaskIndex);
    }
    return UpdateTaskStates();
}

static void RecordGuideRead(std::optional<GrownupGuideTaskType> guide) {
    if (guide) Users().SetGrownupGuideTaskComplete(*guide).Forget();
}

void OpenedLesson::CompleteTask(int taskIndex) {
    auto task = Task(taskIndex);
    const TaskData& record = *task->taskData;
    const bool startsLesson = taskIndex == 0 && !task->isCompleted;
    if (startsLesson && IsCurrentLessonOrLater() && !lesson.IsOnboarding())
        child->SetStartLessonDT(Clock::UnixSeconds());

    const std::string tutorialKey = record.GetConditionalTaskPrefsKey();
    if (!tutorialKey.empty())
        PrefsUtil::SetConditionalTaskCompleted(tutorialKey + "_" + child->childsId, index);
    // Some tutorials are also in the list of guides for grown-ups.
    RecordGuideRead(GrownupGuideUtil::GetNullableGrownupGuideTaskType(record.conditionalTaskType));
    if (record.IsGrownupGuideTask()) {
        RecordGuideRead(GrownupGuideUtil::GetNullableGrownupGuideTaskType(record.type));
        task->isCompleted = true;
    }
    if (IsChildThere()) CompleteSuggestedActivity(taskIndex);
}

static bool IsTutorial(const LessonTask& task) {
    return task.taskData->conditionalTaskType != ConditionalTaskType::None;
}

// Ruzu may have suggested the task. Her cards count a lesson's tasks without its tutorials.
void OpenedLesson::CompleteSuggestedActivity(int taskIndex) {
    if (IsTutorial(*tasks[taskIndex])) return;
    int indexWithoutTutorials = 0;
    for (int i = 0; i < taskIndex; ++i)
        if (!IsTutorial(*tasks[i])) ++indexWithoutTutorials;
    SuggestedActivityCompletionService::TryMarkTaskCompleted(index, indexWithoutTutorials);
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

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
    if (!child || !SetLesson()) return false;
    auto file = LessonData::Load(lesson.GetNewTemplateResourcesPath());
    if (!file || file->tasks.empty()) return false;
    data = std::move(*file);

    AddTutorials(tutorials);
    if (IsCurrentLesson() && !IsPreviewMode()) currentTaskIndex = child->CurrentTaskIndex();
    MakeTasks();
    return true;
}

bool OpenedLesson::SetLesson() {
    // If the child hasn't opened a lesson yet, LastOpenedLessonIndex is -1, the index of the guides for
    // grown-ups. They also open for any lower index, which would be invalid.
    lessonIndex = std::max(child->LastOpenedLessonIndex(), GrownupGuideUtil::LessonIndex);
    if (IsGrownupGuideLesson()) {
        const auto guides = LessonDataManager::I()->GetGrownupGuideLessonSO();
        if (!guides) return false;
        lesson = guides->lesson;
        return true;
    }
    const auto sequence = LessonDataManager::I()->LessonSequence();
    if (!sequence || sequence->LessonCount() == 0) return false;
    lessonIndex = sequence->ClampLessonIndex(lessonIndex);
    lesson = sequence->GetLesson(lessonIndex);
    return true;
}

void OpenedLesson::AddTutorials(const ConditionalTasks& tutorials) {
    std::vector<int> usedIndexes; // the indexes in the lesson's file where tutorials have been added
    for (auto& tutorial : tutorials) {
        const int completedInLesson = LessonWhereCompleted(tutorial->ConditionalTaskType);
        const auto* condition =
            tutorial->GetValidCondition(child->placementLessonIndex, lessonIndex, completedInLesson);
        if (!condition) continue;
        auto tutorialFile = LessonData::Load("Lessons/ConditionalTasks/" + tutorial->TaskTemplateName);
        if (!tutorialFile || tutorialFile->tasks.empty()) continue;

        const int indexInLessonFile = condition->TaskIndex;
        // Each tutorial that has been added before this index has moved everything after it by one.
        const auto earlierTutorials =
            std::ranges::count_if(usedIndexes, [&](int used) { return used <= indexInLessonFile; });
        const int taskIndex =
            std::clamp(indexInLessonFile + int(earlierTutorials), 0, int(data.tasks.size()));
        data.tasks.insert(data.tasks.begin() + taskIndex, tutorialFile->tasks.front());
        usedIndexes.push_back(indexInLessonFile);
    }
}

// The lesson in which the child completed the tutorial, or -1. Older versions of the app recorded this
// without the child's id. Such a record may be a sibling's, so it only counts if it names this lesson.
int OpenedLesson::LessonWhereCompleted(ConditionalTaskType tutorial) const {
    const std::string key = TaskData::GetConditionalTaskPrefsKey(tutorial);
    const int lessonOfChild = PrefsUtil::GetConditionalTaskCompletedIndex(key + "_" + child->childsId);
    if (lessonOfChild >= 0) return lessonOfChild;
    const int lessonOfAnyChild = PrefsUtil::GetConditionalTaskCompletedIndex(key);
    return lessonOfAnyChild == lessonIndex ? lessonIndex : -1;
}

void OpenedLesson::MakeTasks() {
    // The saved index may be from a version of the lesson with more tasks.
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
    const bool isEarlierLesson = !IsCurrentLessonOrLater(); // all of its tasks count as done
    bool hasChanged = false;
    for (auto& task : tasks) {
        if (task->taskData->IsGrownupGuideTask()) continue;
        const bool isActive = task->id == currentTaskIndex;
        const bool isDone = isEarlierLesson || task->id < currentTaskIndex;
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

int OpenedLesson::FindTask(int indexInLessonFile, std::optional<TaskType> type) const {
    if (!type) return indexInLessonFile;
    for (int i = std::max(indexInLessonFile, 0); i < int(tasks.size()); ++i)
        if (tasks[i]->Type() == *type) return i;
    return indexInLessonFile;
}

static void RecordSkipWarningSeen(bool LessonUserData::* skipped) {
    if (skipped == &LessonUserData::AbcSongSkipped) PrefsUtil::RecordAbcSkipWarningSeen();
    if (skipped == &LessonUserData::SoundStorySkipped) PrefsUtil::RecordSoundStorySkipWarningSeen();
    if (skipped == &LessonUserData::NewLetterSkipped) PrefsUtil::RecordNewLetterSkipWarningSeen();
    if (skipped == &LessonUserData::SoundSliderSkipped) PrefsUtil::RecordSoundSliderSkipWarningSeen();
    if (skipped == &LessonUserData::BlendingLettersSkipped) PrefsUtil::RecordBlendingLettersSkipWarningSeen();
}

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
bool OpenedLesson::IsCurrentLessonOrLater() const { return lessonIndex >= child->CurrentLessonIndex(); }
bool OpenedLesson::IsCurrentLesson() const { return lessonIndex == child->CurrentLessonIndex(); }

std::string OpenedLesson::ReadableNumber() const {
    return std::to_string(LessonDataManager::LessonNumber(lessonIndex));
}

// --- Progress ---

bool OpenedLesson::CanOpen(int taskIndex) const { return !TracksProgress() || taskIndex <= currentTaskIndex; }

void OpenedLesson::SetTaskIndex(int taskIndex) {
    if (!TracksProgress()) return;
    currentTaskIndex = taskIndex;
    UpdateTaskStates();
    if (IsChildStillCurrent() && IsCurrentLesson()) Users().SetCurrentTaskIndex(taskIndex).Forget();
}

bool OpenedLesson::IsChildStillCurrent() const { return Users().CurrentChild().Shared() == child; }

bool OpenedLesson::ApplySyncedProgress() {
    if (IsPreviewMode()) return false;
    if (IsCurrentLesson()) {
        const int lastTaskIndex = int(tasks.size()) - 1;
        const int syncedTaskIndex = std::min(child->CurrentTaskIndex(), lastTaskIndex);
        currentTaskIndex = std::max(currentTaskIndex, syncedTaskIndex);
    }
    return UpdateTaskStates();
}

static bool IsTutorial(const LessonTask& task) {
    return task.taskData->conditionalTaskType != ConditionalTaskType::None;
}

static void RecordGuideRead(std::optional<GrownupGuideTaskType> guide) {
    if (guide) Users().SetGrownupGuideTaskComplete(*guide).Forget();
}

void OpenedLesson::RecordCompletion(int taskIndex) {
    auto task = Task(taskIndex);
    const bool startsLesson = taskIndex == 0 && !task->isCompleted;
    if (startsLesson && IsCurrentLessonOrLater() && !lesson.IsOnboarding())
        child->SetStartLessonDT(Clock::UnixSeconds());

    if (IsTutorial(*task)) RecordTutorial(*task->taskData);
    if (task->taskData->IsGrownupGuideTask()) {
        RecordGuideRead(GrownupGuideUtil::GetNullableGrownupGuideTaskType(task->Type()));
        task->isCompleted = true; // UpdateTaskStates leaves guides out
    }
    if (IsChildStillCurrent()) CompleteSuggestedActivity(taskIndex);
}

void OpenedLesson::RecordTutorial(const TaskData& tutorial) const {
    const std::string key = tutorial.GetConditionalTaskPrefsKey();
    PrefsUtil::SetConditionalTaskCompleted(key + "_" + child->childsId, lessonIndex);
    // Some tutorials are also in the list of guides for grown-ups.
    RecordGuideRead(GrownupGuideUtil::GetNullableGrownupGuideTaskType(tutorial.conditionalTaskType));
}

// Ruzu may have suggested the task. Her cards count a lesson's tasks without its tutorials.
void OpenedLesson::CompleteSuggestedActivity(int taskIndex) {
    if (IsTutorial(*tasks[taskIndex])) return;
    int indexWithoutTutorials = 0;
    for (int i = 0; i < taskIndex; ++i)
        if (!IsTutorial(*tasks[i])) ++indexWithoutTutorials;
    SuggestedActivityCompletionService::TryMarkTaskCompleted(lessonIndex, indexWithoutTutorials);
}

void OpenedLesson::Complete() {
    if (IsPreviewMode() || !IsCurrentLesson()) return;
    for (auto& task : tasks) task->isCompleted = true;
    if (!lesson.IsOnboarding()) {
        child->SetLessonToReward(lessonIndex);
        PrefsUtil::ClearChildCompletedSuggestedActivities(child->childsId);
        TemporaryData().PendingSuggestedActivityIndex.reset();
    }
    Users().SetLessonComplete(lessonIndex, child->childsId).Forget();
    PrefsUtil::SetTakeBreakDialogSeenForCurrentLesson(child->childsId, false);
}

// The first unlocked guide that hasn't been read or, if there's none, the last unlocked guide. In other
// lessons, the current task.
int OpenedLesson::TaskIndexToShow() const {
    if (!IsGrownupGuideLesson()) return currentTaskIndex;
    int lastUnlockedIndex = 0;
    for (int i = 0; i < int(tasks.size()); ++i) {
        if (tasks[i]->isUnlocked && !tasks[i]->isCompleted) return i;
        if (tasks[i]->isUnlocked) lastUnlockedIndex = i;
    }
    return lastUnlockedIndex;
}

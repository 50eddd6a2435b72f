#include "app/lessons/OpenedLesson.h"

#include "app/base/ChildDataHelpers.h"
#include "app/base/PrefsUtil.h"
#include "app/curriculum/ConditionalTaskDataPlacementAssessment.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/lessons/LessonAssetManager.h"
#include "app/media/LessonUserData.h"
#include "app/user/ExtraUserData.h"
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
    if (IsCurrentLesson() && !IsPreviewMode()) currentTaskIndex = PlaceToGoOn();
    MakeTasks();
    return true;
}

void OpenedLesson::AddTutorials(const ConditionalTasks& tutorials) {
    const auto completed = ExtraUserData::Get(DataKeys::CompletedTutorials, child->childsId);
    for (auto& tutorial : tutorials) {
        const auto done = completed.find(TaskData::GetConditionalTaskPrefsKey(tutorial->ConditionalTaskType));
        const auto* place = tutorial->GetValidCondition(child->placementLessonIndex, index,
                                                        done == completed.end() ? -1 : done->second);
        if (!place) continue;
        auto file = LessonData::Load("Lessons/ConditionalTasks/" + tutorial->TaskTemplateName);
        if (!file || file->tasks.empty()) continue;
        const int at = std::clamp(PlaceOf(place->TaskIndex), 0, int(data.tasks.size()));
        data.tasks.insert(data.tasks.begin() + at, file->tasks.front());
        tutorialsBefore.push_back(place->TaskIndex);
    }
}

int OpenedLesson::PlaceOf(int ownTask) const {
    return ownTask + int(std::ranges::count_if(tutorialsBefore, [&](int next) { return next <= ownTask; }));
}

int OpenedLesson::OwnTasksBefore(int taskIndex) const {
    int count = taskIndex;
    while (count > 0 && PlaceOf(count - 1) >= taskIndex) --count;
    return count;
}

// Behind the last of the lesson's own tasks that is done, and the tutorials after it that were done here.
int OpenedLesson::PlaceToGoOn() const {
    const int lastOwnTask = int(data.tasks.size() - tutorialsBefore.size()) - 1;
    const int next = std::min(child->CurrentTaskIndex(), lastOwnTask);
    const auto completed = ExtraUserData::Get(DataKeys::CompletedTutorials, child->childsId);
    int place = PlaceOf(next - 1) + 1;
    while (place < PlaceOf(next) &&
           completed.contains(data.tasks[size_t(place)]->GetConditionalTaskPrefsKey()))
        ++place;
    return place;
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

// --- What it is ---

std::string OpenedLesson::ChildName() const {
    return child->childsName.empty() ? ChildModel::DefaultChildName : child->childsName;
}

std::string OpenedLesson::Personalize(std::string_view text) const {
    return ChildDataHelpers::InsertChildData(text, child->childsName, child->childsGender);
}

std::string OpenedLesson::Description() const { return Personalize(lesson.description); }

Ref<LessonTask> OpenedLesson::Task(int taskIndex) const {
    if (taskIndex < 0 || taskIndex >= int(tasks.size())) return {};
    return tasks[taskIndex];
}

// A family that has skipped something once is not warned again.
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

bool OpenedLesson::IsPreviewMode() const { return HandOver().PreviewLessonId == lesson.id; }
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
    if (IsChildThere() && IsCurrentLesson()) Users().SetCurrentTaskIndex(OwnTasksBefore(taskIndex)).Forget();
}

bool OpenedLesson::IsChildThere() const { return Users().CurrentChild().Shared() == child; }

bool OpenedLesson::CatchUp() {
    if (IsPreviewMode()) return false;
    if (IsCurrentLesson())
        currentTaskIndex = std::max(
            currentTaskIndex, std::min(PlaceOf(child->CurrentTaskIndex() - 1) + 1, int(tasks.size()) - 1));
    return MarkTasks();
}

void OpenedLesson::CompleteTask(int taskIndex) {
    auto task = Task(taskIndex);
    const TaskData& record = *task->taskData;
    if (!lesson.IsOnboarding() && IsCurrentLessonOrLater() && taskIndex == 0 && !task->isCompleted)
        child->SetStartLessonDT(Clock::UnixSeconds());
    if (const std::string key = record.GetConditionalTaskPrefsKey(); !key.empty()) {
        auto completed = ExtraUserData::Get(DataKeys::CompletedTutorials, child->childsId);
        if (completed.emplace(key, index).second)
            ExtraUserData::Set(DataKeys::CompletedTutorials, child->childsId, completed);
    }

    const auto markRead = [](auto type) {
        if (const auto guide = GrownupGuideUtil::GetNullableGrownupGuideTaskType(type))
            Users().SetGrownupGuideTaskComplete(*guide).Forget();
    };
    markRead(record.conditionalTaskType);
    if (record.IsGrownupGuideTask()) {
        markRead(record.type);
        task->isCompleted = true;
    }
    const int ownTask = OwnTasksBefore(taskIndex);
    if (IsChildThere() && PlaceOf(ownTask) == taskIndex) // no tutorial
        SuggestedActivityCompletionService::TryMarkTaskCompleted(index, ownTask);
}

void OpenedLesson::Complete() {
    if (IsPreviewMode() || !IsCurrentLesson()) return;
    for (auto& task : tasks) task->isCompleted = true;
    if (!lesson.IsOnboarding()) {
        child->SetLessonToReward(index);
        PrefsUtil::ClearChildCompletedSuggestedActivities(child->childsId);
        HandOver().PendingSuggestedActivityIndex.reset();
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

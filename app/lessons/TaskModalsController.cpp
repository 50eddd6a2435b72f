#include "app/lessons/TaskModalsController.h"

#include "app/lessons/LessonAssetManager.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/ScrollView.h"

void TaskModalsController::InstantiateViews() {
    RootElement->SetDisplayed(false);
    LessonEvents::ShowTaskInfo.Add(*this, [this] { ShowTaskInfo(); });
    LessonEvents::ShowTaskTips.Add(*this, [this](Ref<LessonTask> task) { ShowTaskTips(task); });
    LessonEvents::HideInfoModal.Add(*this, [this] { RootElement->SetDisplayed(false); });
    for (const char* name : {"InfoCloseButton", "TipsCloseButton"})
        RootElement->Q<Button>(name)->Clicked.Add(*this, [] { LessonEvents::HideInfoModal(); });
}

void TaskModalsController::SetLessonData(const LessonTasks& lessonTasks, const std::string& lessonName,
                                         const std::string& lessonDescription) {
    tasks = lessonTasks;
    RootElement->Q<Label>("LessonTitle")->SetText(lessonName);
    RootElement->Q<Label>("LessonDescription")->SetText(lessonDescription);
}

void TaskModalsController::Open(const char* part) {
    for (const std::string name : {"TaskInfoListing", "TaskTips"})
        RootElement->Q(name)->SetDisplayed(name == part);
    RootElement->SetDisplayed(true);
}

// --- The lesson ---

void TaskModalsController::ShowTaskInfo() {
    const bool isFirstTime = RootElement->Q("TaskInfoContainer")->ChildCount() == 0;
    if (isFirstTime)
        for (auto& task : tasks) AddItem(*task);
    Open("TaskInfoListing");
}

void TaskModalsController::AddItem(const LessonTask& task) {
    auto item = Resources::Load<LayoutTemplate>("Layouts/Lessons/TaskInfo")->Instantiate();
    RootElement->Q("TaskInfoContainer")->Add(item);
    item->AddClass(task.GetClassForTaskType());
    item->AddClass(task.GetHueClass());
    task.ShowPicture(item->Q({}, "task__picture"));
    item->Q<Label>("TaskInfoTitle")->SetText(task.taskData->GetTaskName());
    item->Q<Label>("TaskInfoDescription")->SetText(task.GetLessonPreviewDescription());
    item->Q<Label>("TaskInfoDetailsHeader")->SetText(task.GetTaskDetailsTitleText());

    const bool hasSounds = task.TaskInfoShowsSoundButtons();
    item->Q<Label>("TaskInfoDetailsLabel")->SetText(hasSounds ? "" : task.taskData->skillsLearned);
    if (hasSounds) infoSounds.push_back(AddSoundButtons(task, item->Q("TaskInfoSoundContainer")));
}

// --- The open task ---

void TaskModalsController::ShowTaskTips(const Ref<LessonTask>& task) {
    const auto tips = RootElement->Q("TaskTips");
    for (const std::string& name : tipsClasses) tips->RemoveClass(name);
    tipsClasses = {task->GetClassForTaskType(), task->GetHueClass()};
    for (const std::string& name : tipsClasses) tips->AddClass(name);
    task->ShowPicture(tips->Q({}, "task__picture"));
    RootElement->Q<Label>("TipsTitle")->SetText(task->taskData->GetTaskName());

    std::string tip = task->GetTaskTipInfo();
    if (tip.empty()) {
        Log::Error("No Task Tip Found");
        tip = "This task teaches your child a new skill!";
    }
    tips->Q<Label>("TaskInfoDetailsLabel")->SetText(tip);
    tips->Q<ScrollView>()->SetOffset({});
    ShowTipSounds(*task);
    Open("TaskTips");
}

void TaskModalsController::ShowTipSounds(const LessonTask& task) {
    const auto tips = RootElement->Q("TaskTips");
    const auto sounds = tips->Q("TaskInfoSoundContainer");
    sounds->Clear();
    tipSounds = task.TaskInfoShowsSoundButtons() ? AddSoundButtons(task, sounds) : SoundButtons();
    tips->Q("TaskInfoContents")->SetDisplayed(sounds->ChildCount() > 0);
}

auto TaskModalsController::AddSoundButtons(const LessonTask& task, const Ref<Element>& container)
    -> SoundButtons {
    SoundButtons buttons;
    for (const TaughtSound& taught : LessonAssetManager::GetTaughtSounds(*task.taskData)) {
        auto button = ButtonSound::Instantiate();
        button->SetButtonStyles(taught.sound);
        if (!taught.letters.empty()) button->ShowLetters(taught.letters);
        container->Add(button->Top());
        buttons.push_back(button);
    }
    return buttons;
}

// TaskModalsController: information about a lesson for the grown-up: what each task teaches, and how to help
// with the current one. It opens on LessonEvents::ShowTaskInfo and ShowTaskTips.
#pragma once

#include "app/lessons/LessonTask.h"
#include "app/media/ButtonSound.h"
#include "app/qvui/UIController.h"

class TaskModalsController : public UIController {
public:
    using UIController::UIController;
    void SetLessonData(const LessonTasks& lessonTasks, const std::string& lessonName,
                       const std::string& lessonDescription);

private:
    void InstantiateViews() override;
    void ShowTaskInfo();
    void ShowTaskTips(const Ref<LessonTask>& task);
    void ShowTipSounds(const LessonTask& task); // the sounds that the task teaches, if any
    void Open(const char* part); // the name of the element to show: TaskInfoListing or TaskTips
    void AddItem(const LessonTask& task);
    using SoundButtons = std::vector<Held<ButtonSound>>;
    static SoundButtons AddSoundButtons(const LessonTask& task, const Ref<Element>& container);

    LessonTasks tasks;
    std::vector<SoundButtons> infoSounds; // for each task
    SoundButtons tipSounds;
    std::vector<std::string> tipsClasses; // style classes of the task whose tips are shown
};

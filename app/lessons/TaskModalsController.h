// TaskModalsController: information about a lesson for the grown-up: what each task teaches, and how to help
// with the current one.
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
    void Open(const char* part);
    void AddItem(const LessonTask& task);
    using SoundButtons = std::vector<Held<ButtonSound>>;
    static SoundButtons AddSoundButtons(const LessonTask& task, const Ref<Element>& container);

    LessonTasks tasks;
    std::vector<SoundButtons> infoSounds; // for each task
    SoundButtons tipSounds;
    std::vector<std::string> tipsClasses;
};

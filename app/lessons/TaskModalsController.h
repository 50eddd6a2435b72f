// TaskModalsController: what a grown-up can read about a lesson: what each of its tasks teaches, and how to
// help with the one that is open.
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
    std::vector<SoundButtons> infoSounds; // of each task
    SoundButtons tipSounds;
    std::vector<std::string> tipsClasses;
};

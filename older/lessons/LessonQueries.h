// Panels over the list of tasks that ask the grown-up how to go on. Their owner hears the answers.
#pragma once

#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"
#include "older/lessons/LessonContents.h"

class LessonQuery : public Script {
public:
    void Show(Ref<Object> panelOwner);

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

protected:
    virtual void OnYesButtonClicked() = 0;
    virtual void OnNoButtonClicked() = 0;
    virtual void Hide() { GetObject()->SetActive(false); }

    std::string question, yes, no;
    Ref<Object> owner;

private:
    Ref<CanvasText> questionText, yesText, noText;
};

// Whether to begin a lesson again that was left an hour ago. Its owner hears "LessonRestartRequestedMsg" with
// the task to begin with, or "LessonContinueRequestedMsg".
class UILessonRestartLessonQuery : public LessonQuery {
public:
    // Nobody is asked who has come to the very task with which the lesson would begin again.
    void Show(Ref<Object> panelOwner, const LessonContents& lesson, int currentTask);

    void Fields(Archive& archive) override;

private:
    void OnYesButtonClicked() override;
    void OnNoButtonClicked() override;
    void Answer(const char* button) const; // for analytics

    std::string m_TextUponReturningAfterAnHour, m_TextUponReturningAfterAnHourAndCompletedWordReading;
    int startingTask = 0;
};

// Whether to open a lesson before its time. Its owner hears "LessonOverrideLockedMsg" if so, and
// "LessonStartQueryClosedMsg" in any case.
class UILessonStartQuery : public LessonQuery {
public:
    void Show(Ref<Object> panelOwner);

private:
    void OnYesButtonClicked() override;
    void OnNoButtonClicked() override;
    void Hide() override;
};

// Holds what a family sees that has not been here for long.
class UILessonLapsedHandler : public Component {
public:
    Ref<Object> lapsedObj;
    void Fields(Archive& archive) override { EACH_FIELD(archive, lapsedObj); }
};

// Panels on top of the task list that ask the grown-up how to continue. Their owner gets the answers.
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

// Asks whether to restart a lesson that was started or resumed over an hour ago. Its owner gets
// "LessonRestartRequestedMsg" with the task to start from, or "LessonContinueRequestedMsg".
class UILessonRestartLessonQuery : public LessonQuery {
public:
    // Doesn't ask if the current task practices the words for the lesson's book, since the lesson would
    // restart there anyway.
    void Show(Ref<Object> panelOwner, const LessonContents& lesson, int currentTask);

    void Fields(Archive& archive) override;

private:
    void OnYesButtonClicked() override;
    void OnNoButtonClicked() override;
    void ReportClick(const char* button) const; // for analytics

    std::string m_TextUponReturningAfterAnHour, m_TextUponReturningAfterAnHourAndCompletedWordReading;
    int startingTask = 0;
};

// Asks whether to open a lesson early. Its owner gets "LessonOverrideLockedMsg" if the answer is yes, and
// "LessonStartQueryClosedMsg" in any case.
class UILessonStartQuery : public LessonQuery {
public:
    void Show(Ref<Object> panelOwner);

private:
    void OnYesButtonClicked() override;
    void OnNoButtonClicked() override;
    void Hide() override;
};

// Holds what a family sees after being away for a long time.
class UILessonLapsedHandler : public Component {
public:
    Ref<Object> lapsedObj;
    void Fields(Archive& archive) override { EACH_FIELD(archive, lapsedObj); }
};

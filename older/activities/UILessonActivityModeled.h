// UILessonActivityModeled: a page that can demonstrate what to do, if its author wants that. A grown-up
// starts the demonstration with a button, as often as they like. The child can continue after the first time.
#pragma once

#include "older/activities/ModelingStep.h"
#include "older/lessons/UILessonActivity.h"

class SoundSource;
class UILessonTaskActivitySystemModeling;

class UILessonActivityModeled : public UILessonActivity {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;
    void MovingOn() override;
    void Activate(bool isAlreadyCompleted) override;
    void Deactivate() override;

    bool DidFinish() const override;
    void Pause() override;
    void Resume() override;

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

protected:
    virtual ModelingSteps Steps() = 0;              // what the page says and does during the demonstration
    virtual void ShowStart() {}                     // makes the page look as it does before the demonstration
    virtual bool HoldsBack() const { return true; } // whether the child first has to watch the demonstration
    bool IsSystemModeled() const { return Info<LessonActivityInfo>().IsSystemModeled; }

private:
    static constexpr double PauseBetweenSteps = 0.25;

    float Length();
    Routine Demonstrate();
    void StartSystemModelingMsg();
    void RedoSystemModelingMsg(); // stops the demonstration and resets the page
    void GoBackToStart();         // resets the controls, which then send RedoSystemModelingMsg

    Ref<UILessonTaskActivitySystemModeling> systemModeling;
    Ref<Object> sheet; // the sheet behind the page
    Ref<SoundSource> audioSource;
    TaskHandle demonstration;
    bool isPaused = false, wasSpeaking = false;
};

// UILessonActivityModeled: a page that can show by itself how it is done. A grown-up begins that with a
// button, as often as they like. If its author wants it so, the child goes on once it was shown.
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
    virtual ModelingSteps Steps() = 0; // what it says and does
    virtual void ShowStart() {}        // how it looks before and after that
    virtual bool HoldsBack() const { return true; }
    bool IsSystemModeled() const { return Info<LessonActivityInfo>().IsSystemModeled; }

private:
    static constexpr double PauseBetweenSteps = 0.25;

    float Length();
    Routine ShowItself();
    void StartSystemModelingMsg();
    void RedoSystemModelingMsg(); // back to the start
    void GoBackToStart();

    Ref<UILessonTaskActivitySystemModeling> systemModeling;
    Ref<Object> sheet; // on which it does that
    Ref<SoundSource> audioSource;
    TaskHandle showing;
    bool isPaused = false, wasSpeaking = false;
};

// UILessonTaskActivitySystemModeling: the controls below a page that can give a demonstration: a button to
// start, a progress bar, and a button to go back to the start.
//
// The page gets "StartSystemModelingMsg" and "RedoSystemModelingMsg", and calls Finished at the end.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Script.h"

class UILessonTaskActivitySystemModeling : public Script {
public:
    // The id of all tweens in the demonstration, so that they can be paused.
    static constexpr const char* DemonstrationTweens = "SystemModeling";

    void Setup(Ref<Object> page, float seconds); // the length of the demonstration
    void OnPlayButtonClicked();
    void OnRedoButtonClicked();
    void Finished();
    bool FinishedOnce() const { return finished; }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void ShowPlaying(bool isPlaying);

    Ref<Object> playButtonObj, redoButtonObj, progressObj;
    Ref<CanvasImage> progressFill;
    Ref<CanvasText> timerText;
    Ref<Object> owner;
    Tween progress;
    float length = 0;
    bool finished = false;
};

// UILessonTaskActivitySystemModeling: stands below a page that can show by itself how it is done, with a
// button that begins, a bar that tells how long it still takes, and one that goes back to the start.
//
// The slide show's page hears "StartSystemModelingMsg" and "RedoSystemModelingMsg", and calls Finished at the
// end.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Script.h"

class UILessonTaskActivitySystemModeling : public Script {
public:
    // The id of all that moves meanwhile, so that it can be paused.
    static constexpr const char* Moves = "SystemModeling";

    void Setup(Ref<Object> page, float seconds); // its length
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

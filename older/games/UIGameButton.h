// UIGameButton: a simple button that asks another object to play a game. Until the game's lesson is done, it
// shows a lock and the lesson.
#pragma once

#include "app/base/SceneIndex.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"

class UIGameButton : public Script {
public:
    int UnlockLessonIndex() const { return unlockLessonIndex; }
    Ref<CanvasImage> GameIconImage() const { return gameIcon; }
    SceneIndex GameSceneIndex() const { return gameSceneIndex; }
    bool IsPrintableGame() const { return hasPrintableVersion; }
    const std::string& GameTitle() const { return gameTitle->text; }

    void UpdateState();     // based on the child's current lesson
    void OnButtonClicked(); // sends "GamePlayRequestMsg", with this button as its argument

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Enabled() override { UpdateState(); }

    SceneIndex gameSceneIndex = SceneIndex::AppStart;
    int unlockLessonIndex = 0;
    bool hasPrintableVersion = false;
    Ref<Object> parentObj, lockedObj, playButton;
    Ref<CanvasText> gameTitle, unlockedAfterText;
    Ref<CanvasImage> gameIcon;
};

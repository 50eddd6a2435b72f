// UIGameButton: a plain button for a game, which asks another object to play it. Until its lesson is done, a
// lock names that.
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

    void UpdateState();     // for the lesson that the child has come to
    void OnButtonClicked(); // sends "GamePlayRequestMsg", with this button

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

// GameCompleteManager: celebrates a completed level with confetti and a cheer. To start it, the game raises
// GameCompleteEvents::ShowGameComplete. The buttons on its page end it.
#pragma once

#include "app/games/word_building/GameCompleteView.h"
#include "app/media/SoundChoice.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class GameCompleteManager : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Created() override;
    void ShowGameComplete(int levelNumber);
    void HideGameComplete();
    void HandleInitiatingConfettiParticles(float duration);
    void HandleInitiatingBadgeParticles();

    Ref<Document> mainDocument;
    Ref<Object> characters; // holds the cameras that draw them into the page
    Ref<SoundSource> audioSource;
    SoundChoice celebrationVoiceOverClips;
    float celebrationVoiceOverDelay = 1.2f; // the tune is over by then
    Held<GameCompleteView> view;
    TaskHandle cheer;
};

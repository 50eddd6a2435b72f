// WordLauncher: throws words up from the bottom of the screen, in one of three rhythms chosen at random.
#pragma once

#include "app/games/word_pinata/WordListManager.h"
#include "app/games/word_pinata/WordRenderer.h"
#include "engine/draw/Camera.h"

// How large words are.
ENUM(PinataDifficulty, Assisted, Normal, Experienced)

class WordLauncher : public Script {
public:
    void SetDifficulty(PinataDifficulty newDifficulty);
    // The first word is the right one. With showTutorial, a hand shows what to do with it.
    void StartNextLaunches(const std::vector<WordLaunchItem>& words, bool showTutorial);
    void StopAll() { launching.Stop(); } // words already in the air keep flying

    void Fields(Archive& archive) override;

private:
    Routine LaunchAllWords(std::vector<WordLaunchItem> words, bool showTutorial);
    void LaunchWord(const WordLaunchItem& word, float x, bool showTutorial);
    float LaunchForce() const;

    Ref<Camera> mainCamera;
    std::map<PinataDifficulty, Asset<ObjectTemplate>> difficultyOptions;
    PinataDifficulty difficulty = PinataDifficulty::Normal;
    float launchForce = 18, launchForceSquare = 25; // on wide screens and on square ones
    std::vector<WordRendererColors> backgroundColors;
    std::vector<WordRendererColors> unusedColors; // not used yet in this launch
    TaskHandle launching;
};

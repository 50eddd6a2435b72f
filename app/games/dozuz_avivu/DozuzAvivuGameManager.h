// DozuzAvivuGameManager: the game in which a little ship draws letters among the stars. Each round is a
// letter or a short word; once it's drawn, the ship warps to the next one. The game goes on until the child
// leaves.
#pragma once

#include "app/game_kit/GameVisit.h"
#include "app/games/dozuz_avivu/SpaceObjects.h"
#include "app/games/dozuz_avivu/TraceCharacter.h"
#include "app/games/dozuz_avivu/TraceCursor.h"
#include "app/games/dozuz_avivu/TraceSets.h"
#include "engine/canvas/CanvasButton.h"

class DozuzAvivuGameManager : public Script {
public:
    void SetupNextTrace();
    void SetupTrace(const std::string& text); // only single letters may be capitals
    void OnSkipButtonClicked() { EndRound(); }
    void OnExitButtonClicked();

    const std::vector<Ref<TraceCharacter>>& Letters() const { return traceCharacters; }

    // Called by the letters.
    void TracingLetterComplete(); // the letter's finishing animation starts
    void TracingLetterAnimComplete();

    void Fields(Archive& archive) override;

private:
    void Started() override { Start(Begin()); }
    Routine Begin();

    void SpawnTraceCharacters(const std::string& text);
    void BringLettersCloser();
    Vector2 ArrangeTraceCharacters();       // puts the letters in a row, and returns the row's size
    float FitRowAndCamera(Vector2 rowSize); // returns the row's scale, and keeps the row in view
    void SetupTracingCursor(size_t letterIndex);
    void EndRound(); // does nothing if the round is already ending
    bool IsEnding() const { return !presentation.IsOver(); }
    Routine AllCharactersTracedPresentation();
    void WarpAwayFromLetters();
    void FadeCover(float alpha, double seconds);

    Ref<CanvasButton> exitButton, skipButton;
    Ref<SoundSource> backgroundMusic, voice;
    Ref<Object> traceLetterContainer;
    Ref<TraceCursor> traceCursor;
    Ref<SpaceObjects> spaceObjects;
    Ref<ParticleSystem> warpEffect;
    Ref<SpriteRenderer> backgroundCover; // hides the stars between rounds
    Asset<SoundClip> warpClip, wordCompleteClip;
    Asset<DozuzAvivuConfigurationSO> configInfo;
    bool testingWords = false;
    double lettersFadeInTime = 1.3, starsFadeTime = 1.5, transitionInDelayTime = 1.4; // in seconds

    GameVisit visit{"dozuz_avivu"};
    std::optional<TraceSets> traceSets;
    std::string textToDraw;
    std::vector<Ref<TraceCharacter>> traceCharacters;
    size_t lettersTraced = 0;
    int colorIndex = -1;
    Color currentColor;
    float musicVolume = 1;
    TaskHandle presentation; // plays the end of a round, then starts the next one
};

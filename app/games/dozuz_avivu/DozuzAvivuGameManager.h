// DozuzAvivuGameManager: the game in which a little ship draws letters among the stars. Each round has a
// letter or a short word; when it is drawn, the ship leaps to another place. It never ends until the child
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
    void SetupTrace(const std::string& text); // a capital only where it stands alone
    void OnSkipButtonClicked() { EndRound(); }
    void OnExitButtonClicked();

    const std::vector<Ref<TraceCharacter>>& Letters() const { return traceCharacters; }

    // Called by the letters.
    void TracingLetterComplete(); // the letter begins to present itself
    void TracingLetterAnimComplete();

    void Fields(Archive& archive) override;

private:
    void Started() override { Start(Begin()); }
    Routine Begin();

    void SpawnTraceCharacters(const std::string& text);
    float ArrangeTraceCharacters(); // in a row; returns the scale at which it fits the screen
    void SetupTracingCursor(size_t letter);
    void EndRound(); // once, however often it is asked for
    bool IsEnding() const { return !presentation.IsOver(); }
    Routine AllCharactersTracedPresentation();
    void Warp();
    void FadeCover(float alpha, double seconds);

    Ref<CanvasButton> exitButton, skipButton;
    Ref<SoundSource> backgroundMusic, voice;
    Ref<Object> traceLetterContainer;
    Ref<TraceCursor> traceCursor;
    Ref<SpaceObjects> spaceObjects;
    Ref<ParticleSystem> warpEffect;
    Ref<SpriteRenderer> backgroundCover; // over the stars, between two rounds
    Asset<SoundClip> warpClip, wordCompleteClip;
    Asset<DozuzAvivuConfigurationSO> configInfo;
    bool testingWords = false;
    double lettersFadeInTime = 1.3, starsFadeTime = 1.5, transitionInDelayTime = 1.4; // in seconds

    GameVisit visit{"dozuz_avivu"};
    std::optional<TraceSets> traceSets;
    std::string traceSet;
    std::vector<Ref<TraceCharacter>> traceCharacters;
    size_t lettersTraced = 0;
    int colorIndex = -1;
    Color currentColor;
    float musicVolume = 1;
    TaskHandle presentation; // presents what was drawn, then leaps to the next round
};

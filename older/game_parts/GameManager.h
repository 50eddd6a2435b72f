// GameManager: what the manager of an older game begins with: the state of its game, and the way back to the
// map.
#pragma once

#include "app/base/Singleton.h"

ENUM(GameState, None, Pregame, Tutorial, Normal, Takeover, Postgame)
ENUM(GameplayMode, Casual, Timed, Endless)

class GameManager : public Singleton<GameManager> {
public:
    std::string GameplayContentPackage; // the key of what is downloaded for it
    ::GameplayMode GameplayMode = ::GameplayMode::Casual, PreviousGameplayMode = ::GameplayMode::Casual;

    ::GameState GameState() const { return state; }
    ::GameState PreviousGameState() const { return previousState; }
    double AppStartTime() const { return appStartTime; } // seconds from the app's start to its own

    virtual void SetGameState(::GameState newState);
    virtual void LoadLevel(int /*levelNumber*/) {} // for games that have levels
    virtual void OnExitButtonClicked();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Started() override;
    Routine ReturnToLessonsMap();

    std::string lessonsMapSceneName = "LessonsMap";
    ::GameState state = ::GameState::None, previousState = state;
    double appStartTime = 0;
    TaskHandle leaving;
};

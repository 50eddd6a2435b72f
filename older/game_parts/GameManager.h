// GameManager: the base class for managers of older games. Keeps the game's state and leads back to the map.
#pragma once

#include "app/base/Singleton.h"

ENUM(GameState, None, Pregame, Tutorial, Normal, Takeover, Postgame)
ENUM(GameplayMode, Casual, Timed, Endless)

class GameManager : public Singleton<GameManager> {
public:
    std::string GameplayContentPackage; // the key of the game's downloaded content
    ::GameplayMode GameplayMode = ::GameplayMode::Casual, PreviousGameplayMode = ::GameplayMode::Casual;

    ::GameState GameState() const { return state; }
    ::GameState PreviousGameState() const { return previousState; }
    double AppStartTime() const { return appStartTime; } // seconds between the app's start and the game's

    virtual void SetGameState(::GameState newState);
    virtual void LoadLevel(int /*levelNumber*/) {} // for games with levels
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

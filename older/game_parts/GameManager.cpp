#include "older/game_parts/GameManager.h"

#include "engine/base/Clock.h"
#include "engine/scene/Scenes.h"

COMPONENT(GameManager)

void GameManager::Fields(Archive& archive) { EACH_FIELD(archive, lessonsMapSceneName); }

const Messages& GameManager::Handlers() const {
    static const Messages all{{"ExitGameMsg", &GameManager::OnExitButtonClicked},
                              {"OnExitButtonClicked", &GameManager::OnExitButtonClicked}};
    return all;
}

void GameManager::Created() {
    if (HasCurrentInstance()) return; // a second manager stays, but doesn't become the instance
    keepAcrossScenes = true;
    Singleton::Created();
}

void GameManager::Started() { appStartTime = Clock::UnscaledTime(); }

void GameManager::SetGameState(::GameState newState) {
    previousState = state;
    state = newState;
}

void GameManager::OnExitButtonClicked() {
    if (leaving.IsOver()) leaving = Start(ReturnToLessonsMap());
}

Routine GameManager::ReturnToLessonsMap() {
    co_await Seconds(0.1);
    Scenes::Load(lessonsMapSceneName);
}

#include "app/games/word_building/WordBuildBackgroundManager.h"

COMPONENT(WordBuildBackgroundManager)

void WordBuildBackgroundManager::SetEnvironment(WordBuildEnvironment environment) {
    Cleanup();
    auto& scenery = environments.at(environment);
    scenery->Randomize();
    scenery->GetObject()->SetActive(true);
}

void WordBuildBackgroundManager::Cleanup() {
    for (auto& [environment, scenery] : environments) scenery->GetObject()->SetActive(false);
}

#include "app/game_kit/GameVisit.h"

#include "app/engagement/AnalyticsManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "engine/sound/SoundSource.h"

GameVisit::GameVisit(std::string gameName)
    : name(std::move(gameName)), location(TemporaryData().OpenedFrom(GameLocation::Games)) {}

void GameVisit::PlayMusic(const Ref<SoundSource>& music) {
    if (UnsyncedDataPersistence::BackgroundMusicEnabled()) music->Play();
}

Wait GameVisit::UntilShown() {
    return Until([] { return !LoadingScreenManager::I()->IsLoading(); });
}

bool GameVisit::Leave() {
    if (isLeaving) return false;
    isLeaving = true;
    AnalyticsManager::I().GameExit(name, location, -1, 0); // rounds and time aren't recorded
    LoadingScreenManager::I()->OpenMap();
    return true;
}

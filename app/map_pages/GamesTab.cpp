#include "app/map_pages/GamesTab.h"

#include "app/base/PrefsUtil.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/films/DownloadFailure.h"
#include "app/films/GameContentDownloadManager.h"
#include "app/game_cards/MinigameTypeMapping.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/map_pages/ChosenGame.h"
#include "app/qvui/events/GameLevelSelectEvents.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/WhileAlive.h"
#include "engine/device/Device.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Document.h"

#include <algorithm>

COMPONENT(GamesTab)

using Status = DownloadsManager::DownloadStatus;

// Printable games are always unlocked.
LessonLock GamesTab::Game::Lock() const {
    LessonLock lock = LessonDataManager::I()->GetLock(lesson);
    if (data->isPrintable) lock.IsLocked = false;
    return lock;
}

std::vector<GameLevelInfo> GamesTab::Game::Levels() const {
    return GameLevelInfo::BuildFromCurriculum(*data->GetUnlockCurriculum(), data->minigameType);
}

void GamesTab::Created() {
    auto root = GetObject()->Get<Document>()->Root();
    section = Make<SectionView>(root->Q("GamesSection"), MapTab::Games);
    page = Make<GameFullscreenView>(root->Q("GameFullscreenContainer"));
    packList = Make<RewardsModalView>(root->Q("RewardsModalContainer"), /*hideOnAwake*/ true);
    BuildShelf();
    RefreshCells();

    for (auto* event : {&UserManager::UserUpdated, &LessonsMapEvents::RewardsGiftboxesOpened})
        event->Add(*this, [this] { RefreshCells(); });
    MapTabEvents::TabPressed.Add(*this, [this](MapTab tab) { OnTabPressed(tab); });
    MapTabEvents::GameCellTapped.Add(*this, [this](const std::string& key, Vector2 tapPosition) {
        OnGameCellTapped(Find(key), tapPosition);
    });
    MapTabEvents::PlayButtonClicked.Add(*this, [this](const std::string& key) { Play(Find(key)); });
    GameLevelSelectEvents::LevelSelected.Add(*this, [this](int level) { OnLevelSelected(level); });
    MapTabEvents::PrintableCellTapped.Add(
        *this, [this](const std::string& key) { OnPrintableCellTapped(Find(key)); });
    MapTabEvents::OpenRewardsModal.Add(*this,
                                       [this](const std::string& key) { packList->Open(*Find(key).data); });
}

void GamesTab::BuildShelf() {
    auto all = LessonDataManager::I()->MinigamesCurriculum()->All<MinigameDataObjectSO>();
    // By lesson, but with the printable games last.
    std::ranges::sort(all, {}, [](auto& each) { return std::pair(each.second->isPrintable, each.first); });
    for (auto& [lesson, game] : all) {
        const auto listing = GameListing::Of(*game);
        const bool hasPage = listing.has_value();
        if (!game->isPrintable && !hasPage) continue; // there would be nothing to open
        games.push_back({lesson, game, listing, Make<GameCellView>(section->Shelf(), game)});
    }
}

void GamesTab::RefreshCells() {
    for (auto& game : games) {
        const LessonLock lock = game.Lock();
        game.cell->SetLock(lock);
        const bool hasNewContent = !lock.IsLocked && PrefsUtil::DoesGameHaveNewContentUnlocked(game.data->id);
        game.cell->SetHasNewContent(hasNewContent);
        if (game.data->isPrintable) game.cell->SetNextPackLesson(RewardPack::NextLessonNumber(*game.data));
    }
}

void GamesTab::OnTabPressed(MapTab tab) {
    const bool isOpen = tab == MapTab::Games;
    for (auto& game : games) {
        game.cell->SetCardAnimated(isOpen);
        if (isOpen && game.data->isDownloadable)
            GameContentDownloadManager::Instance().PreFetchIfNeeded(game.data->downloadableSceneKey,
                                                                    prefetch.Token());
    }
}

GamesTab::Game& GamesTab::Find(const std::string& viewDataKey) {
    const auto type = MinigameTypeMapping::FromViewDataKey(viewDataKey);
    for (Game& game : games)
        if (game.data->minigameType == type) return game;
    throw MissingError("There is no game '" + viewDataKey + "'");
}

// --- Opening a game ---

void GamesTab::OnGameCellTapped(Game& game, Vector2 tapPosition) {
    if (!openingTask.IsOver()) return; // still checking whether a game is on the device
    auto open = WhileAlive(
        *this, [this, &game, tapPosition] { openingTask = Start(OpenGameView(&game, tapPosition)); });
    const LessonLock lock = game.Lock();
    if (!lock.IsLocked) return open();
    GrownupGateSpawner::I().SpawnGrownupGateWithGamePreview(
        open, GrownupGateAnalyticsDestination::GameUnlock, lock.UnlockLessonNumber - 1,
        Resources::Load<Picture>(game.data->gameIconSprite), game.data->title);
}

Routine GamesTab::OpenGameView(Game* game, Vector2 tapPosition) {
    if (!co_await IsReadyOrStartDownload(game)) co_return;
    const GameRewardState rewards = GameRewardState::Of(*game->data); // read before it's marked as viewed
    PrefsUtil::RecordNewGameContentViewed(game->data->id);
    RefreshCells();
    AnalyticsManager::I().GameLandingViewed(game->data->analyticsTitle, game->Lock().IsLocked);
    chosenGame = game;
    const GameListing& listing = *game->listing;
    if (listing.useLevelSelect)
        page->ShowGameLevelSelect(listing, *game->data, game->Levels(), tapPosition);
    else
        page->ShowGameFullscreen(listing, *game->data, rewards, game->Lock(), tapPosition);
}

void GamesTab::OnLevelSelected(int levelIndex) {
    if (!chosenGame) return;
    TemporaryData().SelectedGameLevelIndex = levelIndex;
    Play(*chosenGame);
}

// Ignores further taps until it's known whether the game is on the device.
void GamesTab::Play(Game& game) {
    if (openingTask.IsOver()) openingTask = Start(PlayGame(&game));
}

Routine GamesTab::PlayGame(Game* game) {
    if (LoadingScreenManager::I()->IsLoading()) co_return; // a second tap, while the game opens
    ChosenGame::ReportToServer(game->data->analyticsTitle);
    AnalyticsManager::I().GamePlay(game->data->analyticsTitle, game->Lock().IsLocked, GameLocation::Games);
    if (co_await IsReadyOrStartDownload(game))
        ChosenGame::Open(*game->data);
    else
        page->CloseFullscreen(); // back to the shelf, with the game's download or an error message
}

// --- Games that don't come with the app ---

Task<bool> GamesTab::IsReadyOrStartDownload(Game* game) {
    if (!game->data->isDownloadable) co_return true;
    game->cell->SetDownload(0); // shows that something is happening, since the server may take a while
    auto bytesToDownload = co_await GameContentDownloadManager::Instance().GetDownloadSizeAsync(
        game->data->downloadableSceneKey);
    game->cell->SetDownload(std::nullopt);
    if (bytesToDownload == 0) co_return true; // the game is on the device
    const bool hasError = bytesToDownload < 0;
    const bool canDownload = !hasError && Device::I().Network() != NetworkKind::None;
    if (canDownload)
        Start(DownloadGame(game));
    else
        DownloadFailure::ShowToaster(Status::ConnectionError, "game");
    co_return false;
}

Routine GamesTab::DownloadGame(Game* game) {
    if (downloadingGame == game) co_return;
    if (downloadingGame) downloadingGame->cell->SetDownload(std::nullopt);
    downloadingGame = game;
    const CancellationToken token = download.Renew();
    auto showProgress = [game](float progress) { game->cell->SetDownload(progress); };
    showProgress(0);
    const bool hasSucceeded = co_await GameContentDownloadManager::Instance().DownloadGameAsync(
        game->data->downloadableSceneKey, showProgress, token);
    if (token.IsCancelled()) co_return; // another game is being downloaded instead
    downloadingGame = nullptr;
    game->cell->SetDownload(std::nullopt);
    if (hasSucceeded)
        ChosenGame::Open(*game->data);
    else
        DownloadFailure::ShowToaster(Status::ConnectionError, "game");
}

// --- Printable games ---

void GamesTab::OnPrintableCellTapped(Game& game) {
    ChosenGame::Print(game.data->analyticsTitle, WhileAlive(*this, [this, &game] {
                          PrefsUtil::RecordNewGameContentViewed(game.data->id);
                          RefreshCells();
                      }));
}

#include "app/games/word_building/GameLevelSelectManager.h"

#include "app/curriculum/LessonDataManager.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/GameCompleteEvents.h"
#include "app/qvui/events/GameLevelSelectEvents.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UnsyncedDataPersistence.h"

COMPONENT(GameLevelSelectManager)

using Events = GameLevelSelectEvents;

void GameLevelSelectManager::Fields(Archive& archive) {
    EACH_FIELD(archive, mainDocument, gameManager, gameTitle, audioSource, tapSfx, buttonTapVolume,
               backgroundTapVolume);
}

void GameLevelSelectManager::Created() {
    ThemeManager::KeepFittedToScreen(mainDocument);
    page = Make<LevelSelectView>(mainDocument->Root()->Q("PageGameLevelSelect"), true);
    page->BuildCharacterAnimationView(GameMinigameType);
    page->SetHeaderData(gameTitle);

    Events::LevelSelected.Add(*this, [this](int levelIndex) { HandleLevelSelected(levelIndex); });
    Events::ReturnToLevelSelect.Add(*this, [this] { ReturnToLevelSelect(); });
    Events::BackButtonPressed.Add(*this, [this] { visit.Leave(); });
    Events::ButtonTapped.Add(*this, [this] { tapSfx.Play(audioSource, buttonTapVolume); });
    Events::BackgroundTapped.Add(*this, [this] { tapSfx.Play(audioSource, backgroundTapVolume); });
    GameCompleteEvents::ShowGameComplete.Add(*this,
                                             [this](int levelNumber) { HandleGameComplete(levelNumber); });
    GameCompleteEvents::ContinueButtonPressed.Add(*this, [this] { ReturnToLevelSelect(); });
}

void GameLevelSelectManager::Started() {
    ReturnToLevelSelect();
    page->CenterOnLevel(GameLevelInfo::GetLowestUncompletedIndex(levels));
    // A level chosen on the map starts right away. If there's none, the index is -1, which is ignored.
    const int chosenLevelIndex = std::exchange(TemporaryData().SelectedGameLevelIndex, -1);
    HandleLevelSelected(chosenLevelIndex);
}

void GameLevelSelectManager::HandleLevelSelected(int levelIndex) {
    const bool exists = levelIndex >= 0 && levelIndex < int(levels.size());
    if (!exists || isLaunching) return;
    isLaunching = true;
    page->Hide();
    gameManager->StartGame(levels[size_t(levelIndex)].Level, levelIndex + 1);
}

void GameLevelSelectManager::HandleGameComplete(int levelNumber) {
    lastCompletedLevelIndex = levelNumber - 1;
    UnsyncedDataPersistence::SetGameLevelCompleted(player->childsId, EnumName(GameMinigameType),
                                                   lastCompletedLevelIndex);
}

void GameLevelSelectManager::ReturnToLevelSelect() {
    isLaunching = false;
    levels = GameLevelInfo::BuildFromCurriculum(*LessonDataManager::I()->GetMinigameContent(GameMinigameType),
                                                GameMinigameType);
    // If no level was completed, the index is -1, and the page neither shows a new star nor scrolls.
    const int completedLevelIndex = std::exchange(lastCompletedLevelIndex, -1);
    page->SetLevels(levels, completedLevelIndex);
    page->CenterOnLevel(completedLevelIndex);
    page->Show();
}

#include "older/games/PrintableGameMenuItem.h"

#include "app/base/PrefsUtil.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/map_pages/RewardsModalView.h"
#include "app/shell/AppManager.h"
#include "app/user/UserManager.h"
#include "engine/device/Device.h"
#include "older/games/GamesMenuController.h"

#include <fmt/core.h>

COMPONENT(PrintableGameMenuItem)

const Messages& PrintableGameMenuItem::Handlers() const {
    static const Messages all{{"OnDownloadButtonClicked", &PrintableGameMenuItem::OnDownloadButtonClicked}};
    return all;
}

void PrintableGameMenuItem::Fields(Archive& archive) {
    EACH_FIELD(archive, gameTitleText, descriptionText, rewardCounterText, currentRewardText,
               printableGameIcon, newRewardIcon, rewardsCompletedCheckmark);
}

void PrintableGameMenuItem::Setup(Asset<MinigameDataObjectSO> game) {
    minigame = std::move(game);
    gameTitleText->text = minigame->title;
    descriptionText->text = minigame->description;
    printableGameIcon->sprite = Sprite(Resources::Load<Picture>(minigame->gameIconSprite).Shared());
    newRewardIcon->SetActive(PrefsUtil::DoesGameHaveNewContentUnlocked(minigame->id) && !Users().IsTeacher());

    // Each lesson's sheets count as one pack, and so do those available from the start.
    const auto& packs = minigame->GetUnlockCurriculum()->Curriculum();
    const auto collected = std::ranges::count_if(
        packs, [](auto& pack) { return !LessonDataManager::I()->GetLock(pack.first).IsLocked; });
    const int nextLesson = RewardPack::NextLessonNumber(*minigame);
    const bool hasAllPacks = nextLesson <= 0;
    rewardCounterText->text = fmt::format("{}/{} collected", collected, packs.size());
    currentRewardText->text = fmt::format("Next pack at Lesson {}", nextLesson);
    currentRewardText->GetObject()->SetActive(!hasAllPacks);
    rewardsCompletedCheckmark->SetActive(hasAllPacks);
}

void PrintableGameMenuItem::OnDownloadButtonClicked() {
    AnalyticsManager::I().PrintableActivitiesViewed(minigame->analyticsTitle);
    if (const auto menu = GetObject()->GetInParents<GamesMenuController>())
        return menu->AttemptToOpenPrintableGame(minigame);

    // Outside the games menu, the web page with the sheets opens at once. Never log its address, which
    // contains the family's login.
    PrefsUtil::RecordNewGameContentViewed(minigame->id);
    newRewardIcon->SetActive(false);
    Device::I().OpenUrl(AppManager::AppResourceUrl());
}

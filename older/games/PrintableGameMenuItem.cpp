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
    const int next = RewardPack::NextLessonNumber(*minigame);
    rewardCounterText->text = fmt::format("{}/{} collected", collected, packs.size());
    currentRewardText->text = fmt::format("Next pack at Lesson {}", next);
    currentRewardText->GetObject()->SetActive(next > 0);
    rewardsCompletedCheckmark->SetActive(next <= 0);
}

void PrintableGameMenuItem::OnDownloadButtonClicked() {
    AnalyticsManager::I().PrintableActivitiesViewed(minigame->analyticsTitle);
    if (const auto menu = GetObject()->GetInParents<GamesMenuController>())
        return menu->AttemptToOpenPrintableGame(minigame);
    PrefsUtil::RecordNewGameContentViewed(minigame->id);
    newRewardIcon->SetActive(false);
    Device::I().OpenUrl(AppManager::AppResourceUrl()); // contains a login, so never log it
}

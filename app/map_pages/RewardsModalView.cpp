#include "app/map_pages/RewardsModalView.h"

#include "app/curriculum/CurrentLesson.h"
#include "app/qvui/events/MapTabEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/ScrollView.h"

#include <fmt/core.h>

static constexpr const char* StartingPackHeader = "From the start";

std::vector<RewardPack> RewardPack::AllOf(MinigameDataObjectSO& game) {
    std::vector<RewardPack> packs;
    for (auto& [lesson, content] : game.GetUnlockCurriculum()->All<GameContentRewardSO>())
        if (!content->hiddenReward) packs.push_back({lesson, content});
    return packs;
}

int RewardPack::NextLessonNumber(MinigameDataObjectSO& game) {
    const int lesson = game.GetUnlockCurriculum()->NextUnlockLessonIndex(CurrentLesson::Index().value_or(0));
    return lesson < 1 ? -1 : LessonDataManager::I()->GetLock(lesson).UnlockLessonNumber;
}

void RewardsModalView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("CloseButton")->Clicked.Add(*this, [] { MapTabEvents::CloseRewardsModal(); });
    MapTabEvents::CloseRewardsModal.Add(*this, [this] { Hide(); });
}

void RewardsModalView::Open(MinigameDataObjectSO& game) {
    TopElement->Q<Label>("ModalHeader")->SetText(game.title + " Content Packs");
    auto list = TopElement->Q("RewardContainer");
    list->Clear();
    for (auto& [lessonIndex, content] : RewardPack::AllOf(game)) {
        auto pack = Resources::Load<LayoutTemplate>("Layouts/Components/MapTabs/RewardPack")->AddTo(*list);
        const LessonLock lock = LessonDataManager::I()->GetLock(lessonIndex);
        // Packs from the start have -1 instead of an index. The first lesson's pack (0) is listed like them.
        const bool isStartingPack = lessonIndex < 1;
        pack->Q<Label>("LessonNumberLabel")
            ->SetText(isStartingPack ? StartingPackHeader
                                     : fmt::format("Lesson {}", lock.UnlockLessonNumber));
        pack->Q<Label>("RewardDescriptionLabel")->SetText(content->rewardDescriptor);
        pack->SetClass("reward-pack--completed", !lock.IsLocked);
    }
    TopElement->Q<ScrollView>()->SetOffset({});
    Show();
}

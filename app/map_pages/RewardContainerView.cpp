#include "app/map_pages/RewardContainerView.h"

#include "app/base/PrefsUtil.h"
#include "app/map_pages/RewardsModalView.h"
#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/MapTabEvents.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"

#include <fmt/core.h>

GameRewardState GameRewardState::Of(MinigameDataObjectSO& game) {
    return {PrefsUtil::DoesGameHaveNewContentUnlocked(game.id), RewardPack::NextLessonNumber(game),
            int(RewardPack::AllOf(game).size())};
}

void RewardContainerView::RegisterButtonCallbacks() {
    TopElement->On<Click>(*this, [this](Click&) { MapTabEvents::OpenRewardsModal(key); });
}

void RewardContainerView::SetRewardState(const std::string& viewDataKey, const GameRewardState& state) {
    key = viewDataKey;
    const bool hasNext = !state.HasNewContent && state.NextUnlockLessonNumber > 0;
    const bool hasAll = !state.HasNewContent && !hasNext && state.TotalPacks > 0;
    TopElement->SetDisplayed(state.HasNewContent || hasNext || hasAll);
    TopElement->Q("NewContentBadge")->SetDisplayed(state.HasNewContent);
    TopElement->Q("NextContent")->SetDisplayed(hasNext);
    TopElement->Q("AllContentUnlocked")->SetDisplayed(hasAll);
    TopElement->Q<Label>("LessonLabel")->SetText(fmt::format("Lesson {}", state.NextUnlockLessonNumber));
    TopElement->Q<Label>("AllUnlockedLabel")
        ->SetText(fmt::format("{0}/{0} packs<br>collected!", state.TotalPacks));
}

void RewardContainerView::PlaySlideInAnimation() {
    slide.Stop();
    TopElement->Style().translate = Vector2{100, 0};
    slide = UIElementTweenExtensions::TweenTranslate(TopElement, {}, 0.5).SetEase(Ease::OutCubic);
}

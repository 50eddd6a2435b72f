// RewardContainerView: a line about a game's packs: that there's a new one, which lesson unlocks the next,
// or that the child has them all. Tapping it raises MapTabEvents::OpenRewardsModal, which lists the packs.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

struct MinigameDataObjectSO;

struct GameRewardState {
    bool HasNewContent = false;
    int NextUnlockLessonNumber = -1; // -1 if none
    int TotalPacks = 0;

    static GameRewardState Of(MinigameDataObjectSO& game);
};

class RewardContainerView : public UIView {
public:
    using UIView::UIView;

    // The key is the game's, as in GameListing.
    void SetRewardState(const std::string& viewDataKey, const GameRewardState& state);
    void PlaySlideInAnimation();

protected:
    void RegisterButtonCallbacks() override;

private:
    std::string key;
    Tween slide;
};

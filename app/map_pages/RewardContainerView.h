// RewardContainerView: a line about the packs of a game: that there is something new, which lesson brings the
// next, or that all are there. A tap lists them.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

struct MinigameDataObjectSO;

struct GameRewardState {
    bool HasNewContent = false;
    int NextUnlockLessonNumber = -1; // none
    int TotalPacks = 0;

    static GameRewardState Of(MinigameDataObjectSO& game);
};

class RewardContainerView : public UIView {
public:
    using UIView::UIView;

    void SetRewardState(const std::string& viewDataKey, const GameRewardState& state);
    void PlaySlideInAnimation();

protected:
    void RegisterButtonCallbacks() override;

private:
    std::string key;
    Tween slide;
};

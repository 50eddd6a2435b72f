// RewardsModalView: a sheet with all packs of a game, and which of them the child has.
#pragma once

#include "app/curriculum/LessonDataManager.h"
#include "app/qvui/UIView.h"

// Words and letters of a game come in packs: some at the start, the others with lessons.
struct RewardPack {
    int lesson; // its place in the default sequence
    Asset<GameContentRewardSO> content;

    static std::vector<RewardPack> AllOf(MinigameDataObjectSO& game); // but those that are hidden
    static int NextLessonNumber(MinigameDataObjectSO& game);          // -1: there is nothing more to come
};

class RewardsModalView : public UIView {
public:
    using UIView::UIView;

    void Open(MinigameDataObjectSO& game);

protected:
    void RegisterButtonCallbacks() override;
};

// RewardsModalView: a sheet that lists a game's packs and shows which ones the child has.
#pragma once

#include "app/curriculum/LessonDataManager.h"
#include "app/qvui/UIView.h"

// A game's words and letters come in packs: some from the start, others with lessons.
struct RewardPack {
    int lesson; // its index in the default sequence, or -1 if the pack is there from the start
    Asset<GameContentRewardSO> content;

    static std::vector<RewardPack> AllOf(MinigameDataObjectSO& game); // except hidden ones
    static int NextLessonNumber(MinigameDataObjectSO& game);          // -1 if there are no more
};

class RewardsModalView : public UIView {
public:
    using UIView::UIView;

    void Open(MinigameDataObjectSO& game);

protected:
    void RegisterButtonCallbacks() override;
};

// UILessonActivityReward: gifts for the child, who has to open all of them before continuing.
#pragma once

#include "older/lessons/UILessonActivity.h"

class UIRewardBox;

class UILessonActivityReward : public UILessonActivity {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;
    void Activate(bool isAlreadyCompleted) override;
    void Deactivate() override;

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr double HintDelay = 4;

    void StopHint();
    void RewardBoxOpenedMsg();
    void ShowHint(bool on);

    Ref<Object> rewardBoxContainer;
    std::string rewardBoxTemplate;
    std::vector<Color> colors; // the boxes' colors, used in rotation
    std::vector<Ref<UIRewardBox>> boxes;
    TaskHandle hint;
    size_t numRewardsOpened = 0;
};

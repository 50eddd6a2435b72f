#include "older/activities/UILessonActivityReward.h"

#include "engine/scene/ObjectTemplate.h"
#include "older/activities/UIRewardBox.h"

COMPONENT(UILessonActivityReward)

const Messages& UILessonActivityReward::Handlers() const {
    static const Messages all{{"RewardPreBoxOpenedMsg", &UILessonActivityReward::StopHint},
                              {"RewardBoxOpenedMsg", &UILessonActivityReward::RewardBoxOpenedMsg}};
    return all;
}

void UILessonActivityReward::Fields(Archive& archive) {
    UILessonActivity::Fields(archive);
    EACH_FIELD(archive, rewardBoxContainer, rewardBoxTemplate, colors);
}

void UILessonActivityReward::Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) {
    UILessonActivity::Setup(activityOwner, activityInfo);
    const auto box = Resources::Load<ObjectTemplate>(rewardBoxTemplate);
    for (const LessonActivityRewardData& reward : Info<LessonActivityReward>().Rewards) {
        const Color color = colors[boxes.size() % colors.size()];
        boxes.push_back(box->Instantiate(rewardBoxContainer)->Get<UIRewardBox>());
        boxes.back()->Setup(reward, color);
    }
}

void UILessonActivityReward::Activate(bool isAlreadyCompleted) {
    UILessonActivity::Activate(isAlreadyCompleted);
    if (isAlreadyCompleted || numRewardsOpened == boxes.size()) return;
    SendToPanel("DisableGotoNextActivityMsg");
    hint = After(HintDelay, [this] { ShowHint(true); });
}

void UILessonActivityReward::Deactivate() {
    UILessonActivity::Deactivate();
    StopHint();
}

void UILessonActivityReward::StopHint() {
    hint.Stop();
    ShowHint(false);
}

void UILessonActivityReward::ShowHint(bool on) {
    if (!boxes.empty()) boxes.front()->ShowHand(on);
}

void UILessonActivityReward::RewardBoxOpenedMsg() {
    ++numRewardsOpened;
    if (numRewardsOpened == boxes.size()) SendToPanel("EnableGotoNextActivityMsg");
}

#include "older/games/UIGameContentDescriptorList.h"

#include "engine/motion/Tween.h"
#include "older/games/UIGameContentDescriptor.h"
#include "older/widgets/InteractionSettings.h"

#include <algorithm>

COMPONENT(UIGameContentDescriptorList)

const Messages& UIGameContentDescriptorList::Handlers() const {
    static const Messages all{{"Hide", &UIGameContentDescriptorList::Hide}};
    return all;
}

void UIGameContentDescriptorList::Fields(Archive& archive) {
    EACH_FIELD(archive, scrollRect, scrollViewCanvasGroup, contentParent, descriptorTemplate);
}

void UIGameContentDescriptorList::Show(GiftColor giftColor,
                                       const std::vector<Asset<UnlockCurriculumSo>>& tables) {
    std::map<int, std::string> descriptions; // by lesson; a hidden reward hides the whole pack of its lesson
    for (auto& table : tables)
        for (auto& [lesson, rewards] : table->Curriculum()) {
            if (std::ranges::any_of(rewards, [](auto& reward) { return reward->hiddenReward; })) continue;
            std::string& description = descriptions[lesson];
            for (auto& reward : rewards)
                description +=
                    (description.empty() ? "" : "\n\n") +
                    std::static_pointer_cast<GameContentRewardSO>(reward.Shared())->rewardDescriptor;
        }

    GetObject()->SetActive(true);
    contentParent->DestroyChildren();
    for (auto& [lesson, description] : descriptions)
        descriptorTemplate->Instantiate(contentParent)
            ->Get<UIGameContentDescriptor>()
            ->Init(lesson, description, giftColor);
    scrollRect->SetPosition({0.5f, 1});
    AnimateContentIn();
}

void UIGameContentDescriptorList::AnimateContentIn() {
    const InteractionConfigSO& config = InteractionSettings::Config();
    const auto view = scrollViewCanvasGroup;
    const auto arrive = [view](float share) {
        const float scale = Lerp(ContentFadeInStartScale, 1.f, share);
        view->alpha = share;
        view->GetObject()->localScale = {scale, scale, 1};
    };
    Tweens::Stop(*view);
    Tweens::Between(0.f, 1.f, arrive, config.easeEmphasizedDecelerateLength)
        .SetEase(config.easeEmphasizedDecelerate)
        .SetOwner(*view);
}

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

// Describes what each lesson adds. A hidden reward hides everything that its table has for that lesson.
static std::map<int, std::string> DescriptionsByLesson(const std::vector<Asset<UnlockCurriculumSo>>& tables) {
    std::map<int, std::string> descriptions;
    for (auto& table : tables)
        for (auto& [lesson, rewards] : table->Curriculum()) {
            if (std::ranges::any_of(rewards, [](auto& reward) { return reward->hiddenReward; })) continue;
            std::string& description = descriptions[lesson];
            for (auto& reward : rewards) {
                if (!description.empty()) description += "\n\n";
                description +=
                    std::static_pointer_cast<GameContentRewardSO>(reward.Shared())->rewardDescriptor;
            }
        }
    return descriptions;
}

void UIGameContentDescriptorList::Show(GiftColor giftColor,
                                       const std::vector<Asset<UnlockCurriculumSo>>& tables) {
    GetObject()->SetActive(true);
    contentParent->DestroyChildren();
    for (auto& [lesson, description] : DescriptionsByLesson(tables))
        descriptorTemplate->Instantiate(contentParent)
            ->Get<UIGameContentDescriptor>()
            ->Init(lesson, description, giftColor);
    scrollRect->SetPosition({0.5f, 1});
    AnimateContentIn();
}

void UIGameContentDescriptorList::AnimateContentIn() {
    const InteractionConfigSO& config = InteractionSettings::Config();
    const auto view = scrollViewCanvasGroup;
    const auto showProgress = [view](float progress) {
        const float scale = Lerp(ContentFadeInStartScale, 1.f, progress);
        view->alpha = progress;
        view->GetObject()->localScale = {scale, scale, 1};
    };
    Tweens::Stop(*view);
    Tweens::Between(0.f, 1.f, showProgress, config.easeEmphasizedDecelerateLength)
        .SetEase(config.easeEmphasizedDecelerate)
        .SetOwner(*view);
}

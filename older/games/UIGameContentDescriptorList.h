// UIGameContentDescriptorList: lists a game's content, with a row for each lesson that adds some.
#pragma once

#include "app/curriculum/UnlockCurriculumSo.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasScrollView.h"
#include "engine/scene/ObjectTemplate.h"

class UIGameContentDescriptorList : public Script {
public:
    using GiftColor = MinigameDataObjectSO::ContentUnlockGiftColor;

    void Show(GiftColor giftColor, const std::vector<Asset<UnlockCurriculumSo>>& tables);
    void Hide() { GetObject()->SetActive(false); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr float ContentFadeInStartScale = 1.1f;

    void Disabled() override { Hide(); } // leaving the menu also closes the list
    void AnimateContentIn();

    Ref<CanvasScrollView> scrollRect;
    Ref<CanvasGroup> scrollViewCanvasGroup;
    Ref<Object> contentParent;
    Asset<ObjectTemplate> descriptorTemplate;
};

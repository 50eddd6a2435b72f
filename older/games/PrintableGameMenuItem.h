// PrintableGameMenuItem: describes a printable game, shows how many of its packs the child has, and opens its
// sheets.
#pragma once

#include "app/curriculum/LessonRewards.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"

class PrintableGameMenuItem : public Script {
public:
    void Setup(Asset<MinigameDataObjectSO> game);
    void OnDownloadButtonClicked();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    Asset<MinigameDataObjectSO> minigame;
    Ref<CanvasText> gameTitleText, descriptionText, rewardCounterText, currentRewardText;
    Ref<CanvasImage> printableGameIcon;
    Ref<Object> newRewardIcon, rewardsCompletedCheckmark;
};

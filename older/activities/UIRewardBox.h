// UIRewardBox: a gift that opens when tapped. Its page gets "RewardPreBoxOpenedMsg" when it starts to open,
// and "RewardBoxOpenedMsg" once it's open.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"
#include "older/lessons/LessonActivities.h"

class UIRewardBox : public Script {
public:
    void Setup(const LessonActivityRewardData& data, Color color);
    void ShowHand(bool on) { hand->SetActive(on && !isOpen); } // shows where to tap

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void OnClicked();
    Routine Open();

    Ref<Object> box, hand, confetti;
    Ref<CanvasImage> top, bottom; // the parts of the box
    Ref<CanvasImage> disc, picture;
    Asset<SoundClip> openClip;
    std::string rewardClip;
    bool isOpen = false;
};

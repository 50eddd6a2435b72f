// UIRewardBox: a gift that opens when it is tapped. Its page hears "RewardPreBoxOpenedMsg" as it begins to
// open, and "RewardBoxOpenedMsg" once it is open.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"
#include "older/lessons/LessonActivities.h"

class UIRewardBox : public Script {
public:
    void Setup(const LessonActivityRewardData& data, Color color);
    void ShowHand(bool on) { hand->SetActive(on && !isOpen); } // where to tap

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void OnClicked();
    Routine Open();

    Ref<Object> box, hand, confetti;
    Ref<CanvasImage> top, bottom; // of the box
    Ref<CanvasImage> disc, picture;
    Asset<SoundClip> openClip;
    std::string rewardClip;
    bool isOpen = false;
};

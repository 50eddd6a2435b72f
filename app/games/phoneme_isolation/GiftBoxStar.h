// GiftBoxStar: a star on a box, which has one for each gift.
#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Script.h"

class GiftBoxStar : public Script {
public:
    bool IsComplete() const { return isComplete; }
    void Complete();
    void PlayFX(bool withAudio);

    void Fields(Archive& archive) override;

private:
    Ref<Object> completeStar, incompleteStar;
    Ref<ParticleSystem> onComplete;
    bool isComplete = false;
};

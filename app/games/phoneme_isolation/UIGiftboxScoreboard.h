// UIGiftboxScoreboard: a row with a place for each full box.
#pragma once

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

class GiftBox;

class UIGiftBoxScore : public Script {
public:
    void Reset(); // empties the place
    bool IsAwarded() const { return isAwarded; }
    Routine PlayAward(Ref<GiftBox> giftBox); // the box flies to its place and stays there as a small picture

    void Fields(Archive& archive) override;

private:
    Ref<ParticleSystem> onScoreAwarded;
    Asset<SoundClip> onCollide, onAwarded;
    Ref<CanvasImage> giftBoxScoreImage;
    Color originalColor;
    bool isAwarded = false;
};

class UIGiftboxScoreboard : public Script {
public:
    using Script::Initialize;
    void Initialize(int scoreGoal);
    int Score() const; // how many places are taken
    Routine Score(Ref<GiftBox> giftBox);
    bool IsLastScore() const { return Score() == scoreGoal; }
    void ActiveStar(); // fades the places that are still empty, once a box now on its way has arrived
    Routine HoverOut(double duration);

    void Fields(Archive& archive) override { EACH_FIELD(archive, scoreBoxes); }

private:
    static constexpr float HoverOutDistance = 500; // in canvas units

    std::vector<Ref<UIGiftBoxScore>> scoreBoxes; // from left to right
    int scoreGoal = 0;
};

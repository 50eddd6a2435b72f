// UIGiftboxScoreboard: a row with a place for each box that the child fills with gifts.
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
    Ref<ParticleSystem> onScoreAwarded; // shown once the place has settled
    Asset<SoundClip> onCollide;         // the sound of the box as it arrives
    Asset<SoundClip> onAwarded;         // the sound that's played once the place has settled
    Ref<CanvasImage> giftBoxScoreImage;
    Color originalColor;
    bool isAwarded = false;
};

class UIGiftboxScoreboard : public Script {
public:
    using Script::Initialize;
    void Initialize(int scoreGoal);
    int Score() const;                   // how many places are taken
    Routine Score(Ref<GiftBox> giftBox); // the box flies to the next empty place
    bool IsLastScore() const { return Score() == scoreGoal; }
    // Fades the places that are still empty, but only once a box that's flying there now would have arrived.
    void ActiveStar();
    Routine HoverOut(double duration); // the whole row floats off the screen

    void Fields(Archive& archive) override { EACH_FIELD(archive, scoreBoxes); }

private:
    static constexpr float HoverOutDistance = 500; // in canvas units

    std::vector<Ref<UIGiftBoxScore>> scoreBoxes; // from left to right
    int scoreGoal = 0;
};

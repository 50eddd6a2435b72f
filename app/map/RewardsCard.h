// RewardsCardBase: a card in a gift box that shows what a lesson has unlocked.
#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SortingGroup.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Script.h"

class TappableAnimatedObject;

class RewardsCardBase : public Script {
public:
    using Script::Initialize;
    // The color is for a book's cover, and the tag marks books to read together.
    virtual void Initialize(const Sprite&, Color /*spriteColor*/, bool /*enableTag*/, int /*order*/) {}
    virtual void PlayCharacterAnimation() {}

    void SetSortingOrder(int order);
    void SortToFront();
    void SortBackToInit();
    // FocusIn brings the card forward, larger and turned a little. FocusOut waits until that's done, then
    // puts the card back. `clockwise` is how its gift leans; the card turns the other way.
    void PlayCardFocusInAnimation(bool clockwise);
    void PlayCardFocusOutAnimation(bool clockwise) {
        Start(WaitThenPresentAnimation(clockwise, /*forwards*/ false));
    }
    Routine WaitThenPresentAnimation(bool clockwise, bool forwards);
    Routine PresentAnimation(bool clockwise, bool forwards);

    void Fields(Archive& archive) override;

private:
    static constexpr float PresentCardAnimationTime = 0.4f, PresentCardScale = 1.2f, PresentCardRotation = 2,
                           PresentCardParticlesDelay = 0.2f;
    static constexpr int PresentCardSortingOrderOffset = 50;

    void Created() override;
    void PlayParticlesOnce();

    Ref<SortingGroup> sortingGroup;
    std::vector<Ref<ParticleSystem>> presentParticles;
    int initSortingOrder = 0;
    bool hasPlayedParticles = false;
    TaskHandle presenting;
};

// A card for a book, a film or a game.
class RewardsCardSprite : public RewardsCardBase {
public:
    using RewardsCardBase::Initialize;
    void Initialize(const Sprite& sprite, Color spriteColor, bool enableTag, int order) override;
    void Fields(Archive& archive) override;

private:
    Ref<SpriteRenderer> cardSpriteRenderer, coverSpriteRenderer;
    Ref<Object> coReadTag;
};

// A card for a letter or a character, which moves when its name is said.
class RewardsCardCharacter : public RewardsCardBase {
public:
    using RewardsCardBase::Initialize;
    void Initialize(const Sprite& sprite, Color spriteColor, bool enableTag, int order) override;
    void PlayCharacterAnimation() override;
    void Fields(Archive& archive) override;

private:
    Ref<Object> characterParent;
    std::vector<Ref<TappableAnimatedObject>> characters;
};

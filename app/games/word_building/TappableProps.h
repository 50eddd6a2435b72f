// Kinds of scenery that respond to taps, each with its own movement.
#pragma once

#include "app/games/word_building/TappableBase.h"
#include "engine/draw/SpriteRenderer.h"

class AsteroidsTappable : public TappableBase { // fly in a spiral
    Tween PlayTapAnimation() override;
};

class LeavesTappable : public TappableBase { // sway
    Tween PlayTapAnimation() override;
};

class TreeTappable : public TappableBase { // trembles
    Tween PlayTapAnimation() override;
};

class StonesTappable : public TappableBase { // give way and spring back
public:
    void Fields(Archive& archive) override;

private:
    Tween PlayTapAnimation() override;
    float scale = 1; // how far they give way; 1 is normal
};

class SunTappable : public TappableBase { // bobs up and down and changes its face
public:
    void Fields(Archive& archive) override;

private:
    void SaveInitialState() override;
    void RestoreInitialState() override;
    Tween PlayTapAnimation() override;

    Ref<SpriteRenderer> spriteRenderer;
    Sprite alternateSprite, initialSprite;
};

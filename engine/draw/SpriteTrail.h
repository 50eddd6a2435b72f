// Leaves a trail of fading copies of its object's sprite, drawn behind the sprite if its order is lower.
#pragma once

#include "engine/draw/Picture.h"
#include "engine/draw/Renderer.h"

class SpriteTrail : public Renderer {
public:
    bool isOn = true;      // if off, no new copies appear, but existing ones still fade
    float distance = 0.5f; // between copies, in world units
    float life = 0.4f;     // how long a copy lasts, in seconds

    void Fields(Archive& archive) override;

protected:
    Rect OwnBounds() const override;
    void Draw(Painter& painter) override;
    void Advance(float seconds) override;
    void Disabled() override;

private:
    struct Copy {
        Affine toWorld; // with y down, as in Painter
        Sprite sprite;
        Rect rect;
        Color color;
        float age = 0;
    };

    std::vector<Copy> copies;
    Vector2 lastPosition; // of the last copy
};

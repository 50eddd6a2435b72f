// Leaves copies of the sprite on its object behind, which fade. It lies behind the sprite if its order is
// lower.
#pragma once

#include "engine/draw/Picture.h"
#include "engine/draw/Renderer.h"

class SpriteTrail : public Renderer {
public:
    bool isOn = true;      // off: no more copies come, and the last ones still fade
    float distance = 0.5f; // from one copy to the next, in world units
    float life = 0.4f;     // of a copy, in seconds

    void Fields(Archive& archive) override;

protected:
    Rect OwnBounds() const override;
    void Draw(Painter& painter) override;
    void Advance(float seconds) override;
    void Disabled() override;

private:
    struct Copy {
        Affine toWorld; // with y downwards, as painters have it
        Sprite sprite;
        Rect rect;
        Color color;
        float age = 0;
    };

    std::vector<Copy> copies;
    Vector2 last; // place of a copy
};

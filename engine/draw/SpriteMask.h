// An invisible picture. Renderers in its group with `insideMask` are visible only where it covers them.
#pragma once

#include "engine/draw/Picture.h"
#include "engine/draw/WorldOrder.h"

class SpriteMask : public Component {
public:
    Sprite sprite;
    Vector2 size; // in world units; 0 means the sprite's own size

    void Draw(Painter& painter) const;

    void Fields(Archive& archive) override;

private:
    void Compose(WorldOrder& world) override { world.Mask(*this); }
};

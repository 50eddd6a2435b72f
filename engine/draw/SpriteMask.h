// A picture that isn't seen itself: renderers of its group that ask for it show only where it covers them.
#pragma once

#include "engine/draw/Picture.h"
#include "engine/draw/WorldOrder.h"

class SpriteMask : public Component {
public:
    Sprite sprite;
    Vector2 size; // in world units; 0 is the sprite's own

    void Draw(Painter& painter) const;

    void Fields(Archive& archive) override;

private:
    void Compose(WorldOrder& world) override { world.Mask(*this); }
};

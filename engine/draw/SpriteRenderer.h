// Shows a picture in the world, around its object's position.
#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Renderer.h"

class SpriteRenderer : public Renderer {
public:
    Sprite sprite; // none draws nothing; the one before it stays until a large picture has come
    Vector2 size;  // in world units, for sprites that stretch; 0 is the sprite's own
    std::shared_ptr<Material> material;

    // Begins to load what an object and all below it show, and tells whether it is there.
    static bool Prepare(const Object& object);

    void Fields(Archive& archive) override;

protected:
    Rect OwnBounds() const override { return sprite.Bounds(size); }
    void Draw(Painter& painter) override;
    void Disabled() override;

private:
    Sprite shown;
};

// Shows a picture in the world at its object's position.
#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Renderer.h"

class SpriteRenderer : public Renderer {
public:
    Sprite sprite; // may be empty; the previous one stays until a large picture has loaded
    Vector2 size;  // in world units, to stretch the sprite; 0 means its own size
    std::shared_ptr<Material> material;

    // Starts loading the pictures of an object and everything below it. Returns whether they're loaded.
    static bool Prepare(const Object& object);

    void Fields(Archive& archive) override;

protected:
    Rect OwnBounds() const override { return sprite.Bounds(size); }
    void Draw(Painter& painter) override;
    void Disabled() override;

private:
    Sprite shown;
};

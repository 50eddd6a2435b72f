#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/Painter.h"

COMPONENT(SpriteRenderer)

void SpriteRenderer::Fields(Archive& archive) {
    Renderer::Fields(archive);
    archive("sprite", sprite);
    archive("size", size);
    archive("material", material);
}

Rect SpriteRenderer::OwnBounds() const {
    Vector2 own = sprite.area.Size() / sprite.pixelsPerUnit;
    if (size.x > 0) own.x = size.x;
    if (size.y > 0) own.y = size.y;
    return {-own.x / 2, -own.y / 2, own.x, own.y};
}

void SpriteRenderer::Draw(Painter& painter) {
    if (sprite)
        painter.Draw(Box{.rect = OwnBounds(), .picture = &sprite, .tint = color, .material = material.get()});
}

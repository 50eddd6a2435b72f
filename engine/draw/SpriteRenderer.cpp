#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/Painter.h"

COMPONENT(SpriteRenderer)

void SpriteRenderer::Fields(Archive& archive) {
    Renderer::Fields(archive);
    archive("sprite", sprite);
    archive("size", size);
    archive("material", material);
}

void SpriteRenderer::Draw(Painter& painter) {
    if (sprite)
        painter.Draw(Box{.rect = OwnBounds(), .picture = &sprite, .tint = color, .material = material.get()});
}

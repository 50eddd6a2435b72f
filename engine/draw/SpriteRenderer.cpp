#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/Painter.h"

COMPONENT(SpriteRenderer)

template <> struct Field<Rect> {
    static void Visit(Archive& archive, Rect& rect) { archive.Numbers({&rect.x, 4}, "xywh"); }
};

void SpriteRenderer::Fields(Archive& archive) {
    Renderer::Fields(archive);
    archive("sprite", sprite);
    archive("area", sprite.area); // of a sheet that has several, in pixels from its top left corner
    archive("size", size);
    archive("material", material);
}

void SpriteRenderer::Draw(Painter& painter) {
    if (sprite)
        painter.Draw(Box{.rect = OwnBounds(), .picture = &sprite, .tint = color, .material = material.get()});
}

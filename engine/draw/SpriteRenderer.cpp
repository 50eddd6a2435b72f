#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/Painter.h"

COMPONENT(SpriteRenderer)

template <> struct Field<Rect> {
    static void Visit(Archive& archive, Rect& rect) { archive.Numbers({&rect.x, 4}, "xywh"); }
};

void SpriteRenderer::Fields(Archive& archive) {
    Renderer::Fields(archive);
    archive("sprite", sprite);
    archive("area", sprite.area); // for sprite sheets, in pixels from the top left corner
    archive("size", size);
    archive("material", material);
}

void SpriteRenderer::Draw(Painter& painter) {
    shown.ChangeTo(sprite);
    if (shown)
        painter.Draw(
            Box{.rect = shown.Bounds(size), .picture = &shown, .tint = color, .material = material.get()});
}

bool SpriteRenderer::Prepare(const Object& object) {
    bool areThere = true;
    for (const auto& renderer : object.GetAllBelow<SpriteRenderer>(Object::Among::All))
        areThere = renderer->sprite.Prepare() && areThere;
    return areThere;
}

void SpriteRenderer::Disabled() {
    Renderer::Disabled();
    shown = {}; // starts over when enabled again
}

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
    shown.ChangeWhenLoaded(sprite);
    if (!shown) return;
    painter.Draw(
        Box{.rect = shown.Bounds(size), .picture = &shown, .tint = color, .material = material.get()});
}

bool SpriteRenderer::Prepare(const Object& object) {
    bool areReady = true;
    for (const auto& renderer : object.GetAllBelow<SpriteRenderer>(Object::Among::All))
        if (!renderer->sprite.Prepare()) areReady = false; // goes on, so that the others start loading too
    return areReady;
}

void SpriteRenderer::Disabled() {
    Renderer::Disabled();
    shown = {}; // without this, an outdated picture could show when the renderer is enabled again
}

#include "engine/draw/SpriteTrail.h"

#include "engine/draw/Painter.h"
#include "engine/draw/SpriteRenderer.h"

COMPONENT(SpriteTrail)

void SpriteTrail::Fields(Archive& archive) {
    Renderer::Fields(archive);
    EACH_FIELD(archive, isOn, distance, life);
}

void SpriteTrail::Disabled() {
    Renderer::Disabled();
    copies.clear();
}

void SpriteTrail::Advance(float seconds) {
    for (Copy& copy : copies) copy.age += seconds;
    std::erase_if(copies, [&](const Copy& copy) { return copy.age >= life; });
    const Ref<SpriteRenderer> original = GetObject()->Get<SpriteRenderer>();
    if (!isOn || !original || !original->sprite) return;
    const Vector2 position = GetObject()->Position().Flat();
    if ((position - lastPosition).Length() < distance) return;
    lastPosition = position;
    copies.push_back({.toWorld = ToWorld(),
                      .sprite = original->sprite,
                      .rect = original->sprite.Bounds(original->size),
                      .color = original->color});
}

Rect SpriteTrail::OwnBounds() const {
    Rect bounds;
    for (const Copy& copy : copies) bounds = bounds.Union(copy.toWorld.Bounds(copy.rect));
    return ToWorld().Inverse().Bounds(bounds);
}

void SpriteTrail::Draw(Painter& painter) {
    painter.PushTransform(ToWorld().Inverse());
    for (const Copy& copy : copies) {
        const Color faded = copy.color * color * Color{1, 1, 1, 1 - copy.age / life};
        painter.PushTransform(copy.toWorld);
        painter.Draw(Box{.rect = copy.rect, .picture = &copy.sprite, .tint = faded});
        painter.PopTransform();
    }
    painter.PopTransform();
}

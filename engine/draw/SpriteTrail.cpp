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
    const Vector2 here = GetObject()->Position().Flat();
    const Ref<SpriteRenderer> shown = GetObject()->Get<SpriteRenderer>();
    if (!isOn || !shown || !shown->sprite || (here - last).Length() < distance) return;
    last = here;
    copies.push_back({ToWorld(), shown->sprite, shown->sprite.Bounds(shown->size), shown->color});
}

Rect SpriteTrail::OwnBounds() const {
    Rect bounds;
    for (const Copy& copy : copies) {
        const Rect own = copy.toWorld.Bounds(copy.rect);
        bounds = bounds.Union(own);
    }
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

#include "engine/canvas/RawImage.h"

#include "engine/canvas/Canvas.h"
#include "engine/draw/Painter.h"

COMPONENT(RawImage)

Rect RawImage::OwnBounds() const {
    Ref<Canvas> canvas = GetObject()->GetInParents<Canvas>();
    Vector2 size = canvas ? canvas->Size() : Vector2{};
    return {-size.x / 2, -size.y / 2, size.x, size.y};
}

void RawImage::Draw(Painter& painter) {
    const Sprite sprite(texture);
    if (texture) painter.Draw(Box{.rect = OwnBounds(), .picture = &sprite, .tint = color});
}

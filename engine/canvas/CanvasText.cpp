#include "engine/canvas/CanvasText.h"

#include "engine/canvas/Canvas.h"

#include <limits>

COMPONENT(CanvasText)

void CanvasText::Fields(Archive& archive) {
    TextRenderer::Fields(archive);
    archive("place", place);
    archive("sizeRange", sizeRange);
    archive("wraps", style.wraps);
    archive("takesHits", takesHits);
}

void CanvasText::Enabled() {
    TextRenderer::Enabled();
    Join();
}

void CanvasText::Disabled() {
    TextRenderer::Disabled();
    Leave();
}

void CanvasText::Describe(Digest& digest) const {
    digest.Add(text);
    digest.Add(style.size, style.bold, style.wraps, style.align, sizeRange);
}

Vector2 CanvasText::PreferredSize(float within) const {
    TextStyle wanted = style;
    if (sizeRange.y > 0) wanted.size = sizeRange.y;
    TextLayout measured;
    measured.Set(text, wanted);
    return measured.Measure(within > 0 ? within : std::numeric_limits<float>::infinity());
}

float CanvasText::LargestFitting(Vector2 room) const {
    Digest digest;
    Describe(digest);
    digest.Add(room);
    if (std::exchange(fitted, digest.Value()) == digest.Value()) return fittedSize;
    float smallest = sizeRange.x, largest = sizeRange.y;
    const auto fits = [&](float size) {
        TextStyle wanted = style;
        wanted.size = size;
        layout.Set(text, wanted);
        const Vector2 taken = layout.Measure(room.x);
        return taken.x <= room.x + 0.01f && taken.y <= room.y + 0.01f;
    };
    if (fits(largest)) return fittedSize = largest;
    while (largest - smallest > 0.25f) {
        const float middle = (smallest + largest) / 2;
        (fits(middle) ? smallest : largest) = middle;
    }
    return fittedSize = smallest;
}

Rect CanvasText::Arrange() const {
    const Rect room = CanvasRect::PaintedBoundsOf(*GetObject());
    TextStyle used = style;
    if (sizeRange.y > 0) used.size = LargestFitting(room.Size());
    layout.Set(text, used);
    layout.Arrange(room.width > 0 ? room.width : std::numeric_limits<float>::infinity());
    const Vector2 size = layout.Size();
    const float width = room.width > 0 ? room.width : size.x;
    return {room.Center().x - width / 2, room.y + (room.height - size.y) * float(place) / 2, width, size.y};
}

Vector2 CanvasText::RenderedSize() const {
    Arrange();
    return layout.Size();
}

// Lines that don't fit reach out of its rectangle.
Rect CanvasText::OwnBounds() const { return Arrange().Union(CanvasRect::PaintedBoundsOf(*GetObject())); }

void CanvasText::Draw(Painter& painter) { painter.Draw(layout, Arrange().Position(), color, outline); }

bool CanvasText::IsTouchedAt(Vector2 worldPoint) const {
    return takesHits && CanvasRect::BoundsOf(*GetObject()).Contains(GetObject()->ToLocal(worldPoint)) &&
           Canvas::Reaches(*GetObject(), worldPoint);
}

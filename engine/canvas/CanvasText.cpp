#include "engine/canvas/CanvasText.h"

#include "engine/canvas/Canvas.h"

#include <limits>

COMPONENT(CanvasText)

void CanvasText::Fields(Archive& archive) {
    TextRenderer::Fields(archive);
    EACH_FIELD(archive, place, sizeRange, isRich, takesHits);
    archive("wraps", style.wraps);
    archive("spacing", style.spacing);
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
    digest.Add(style.size, style.bold, style.wraps, style.align, style.spacing, sizeRange, isRich);
}

Vector2 CanvasText::PreferredSize(float within) const {
    TextStyle wanted = style;
    if (sizeRange.y > 0) wanted.size = sizeRange.y;
    TextLayout measured;
    measured.Set(Written(), wanted);
    return measured.Measure(within > 0 ? within : std::numeric_limits<float>::infinity());
}

float CanvasText::LargestFitting(Vector2 room) const {
    TextStyle tried = style;
    const auto fits = [&](float size) {
        tried.size = size;
        layout.Set(Written(), tried);
        const Vector2 taken = layout.Measure(room.x);
        return taken.x <= room.x + 0.01f && taken.y <= room.y + 0.01f;
    };
    float smallest = sizeRange.x, largest = sizeRange.y;
    if (fits(largest)) return largest;
    while (largest - smallest > 0.25f) {
        const float middle = (smallest + largest) / 2;
        (fits(middle) ? smallest : largest) = middle;
    }
    return smallest;
}

Rect CanvasText::Arrange() const {
    const Rect room = CanvasRect::PaintedBoundsOf(*GetObject());
    Digest digest;
    Describe(digest);
    digest.Add(room.Size());
    if (std::exchange(arranged, digest.Value()) != digest.Value()) {
        TextStyle used = style;
        if (sizeRange.y > 0) used.size = LargestFitting(room.Size());
        layout.Set(Written(), used);
        layout.Arrange(room.width > 0 ? room.width : std::numeric_limits<float>::infinity());
    }
    const Vector2 size = layout.Size();
    const float width = room.width > 0 ? room.width : size.x;
    return {room.Center().x - width / 2, room.y + (room.height - size.y) * float(place) / 2, width, size.y};
}

size_t CanvasText::CharacterCount() const {
    Arrange();
    return layout.Quads().size();
}

Rect CanvasText::CharacterBounds(size_t character) const {
    const Vector2 corner = Arrange().Position();
    const auto quads = layout.Quads();
    if (character >= quads.size()) return {};
    const Vector2 upper = corner + quads[character][0], lower = corner + quads[character][2];
    return {upper.x, -lower.y, lower.x - upper.x, lower.y - upper.y};
}

void CanvasText::MoveCharacter(size_t character, Vector2 by) {
    Arrange();
    if (const auto quads = layout.Quads(); character < quads.size())
        for (Vector2& corner : quads[character]) corner += Vector2{by.x, -by.y};
}

void CanvasText::SetCharacterColor(size_t character, Color newColor) {
    Arrange();
    layout.SetColor(character, newColor);
}

Vector2 CanvasText::RenderedSize() const {
    Arrange();
    return layout.Size();
}

// Lines that don't fit extend past the rectangle.
Rect CanvasText::OwnBounds() const { return Arrange().Union(CanvasRect::PaintedBoundsOf(*GetObject())); }

void CanvasText::Draw(Painter& painter) { painter.Draw(layout, Arrange().Position(), color, outline); }

bool CanvasText::IsTouchedAt(Vector2 worldPoint) const {
    return takesHits && CanvasRect::Contains(*GetObject(), worldPoint) &&
           Canvas::Reaches(*GetObject(), worldPoint);
}

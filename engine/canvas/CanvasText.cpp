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
    Register();
}

void CanvasText::Disabled() {
    TextRenderer::Disabled();
    Unregister();
}

void CanvasText::Describe(Digest& digest) const {
    digest.Add(text);
    digest.Add(style.size, style.bold, style.wraps, style.align, style.spacing, sizeRange, isRich);
}

// A width of 0 means that lines don't wrap.
static float WrapWidth(float width) { return width > 0 ? width : std::numeric_limits<float>::infinity(); }

Vector2 CanvasText::PreferredSize(float width) const {
    TextStyle largest = style;
    if (sizeRange.y > 0) largest.size = sizeRange.y;
    TextLayout measured;
    measured.Set(Markup(), largest);
    return measured.Measure(WrapWidth(width));
}

// Overwrites `layout` to measure the text, so ArrangeLines has to set it again afterwards.
bool CanvasText::FitsAt(float size, Vector2 available) const {
    constexpr float Tolerance = 0.01f; // for rounding
    TextStyle tried = style;
    tried.size = size;
    layout.Set(Markup(), tried);
    const Vector2 needed = layout.Measure(available.x);
    return needed.x <= available.x + Tolerance && needed.y <= available.y + Tolerance;
}

float CanvasText::LargestFittingSize(Vector2 available) const {
    if (FitsAt(sizeRange.y, available)) return sizeRange.y;
    float fitting = sizeRange.x, tooLarge = sizeRange.y;
    while (tooLarge - fitting > 0.25f) {
        const float middle = (fitting + tooLarge) / 2;
        if (FitsAt(middle, available))
            fitting = middle;
        else
            tooLarge = middle;
    }
    return fitting;
}

void CanvasText::UpdateLines() const {
    const Vector2 available = CanvasRect::PaintedBoundsOf(*GetObject()).Size();
    Digest digest;
    Describe(digest);
    digest.Add(available);
    if (arrangedDigest == digest.Value()) return;
    arrangedDigest = digest.Value();
    ArrangeLines(available);
}

Rect CanvasText::LinesBounds() const {
    UpdateLines();
    const Rect bounds = CanvasRect::PaintedBoundsOf(*GetObject());
    const Vector2 size = layout.Size();
    const float width = bounds.width > 0 ? bounds.width : size.x; // without a width, lines don't wrap
    // How much of the spare height is above the lines: 0 for Top, 0.5 for Middle, 1 for Bottom.
    const float shareAbove = float(place) / 2;
    const float top = bounds.y + (bounds.height - size.y) * shareAbove;
    return {bounds.Center().x - width / 2, top, width, size.y};
}

void CanvasText::ArrangeLines(Vector2 available) const {
    TextStyle used = style;
    if (sizeRange.y > 0) used.size = LargestFittingSize(available);
    layout.Set(Markup(), used);
    layout.Arrange(WrapWidth(available.x));
}

size_t CanvasText::CharacterCount() const {
    UpdateLines();
    return layout.Quads().size();
}

Rect CanvasText::CharacterBounds(size_t character) const {
    const Vector2 corner = LinesBounds().Position();
    const auto quads = layout.Quads();
    if (character >= quads.size()) return {};
    const TextLayout::Quad& quad = quads[character];
    const Vector2 upperLeft = corner + quad[0], lowerRight = corner + quad[2];
    // In the layout, y points down, but in the object's space, it points up.
    return {upperLeft.x, -lowerRight.y, lowerRight.x - upperLeft.x, lowerRight.y - upperLeft.y};
}

void CanvasText::MoveCharacter(size_t character, Vector2 by) {
    UpdateLines();
    const auto quads = layout.Quads();
    if (character >= quads.size()) return;
    for (Vector2& corner : quads[character]) corner += Vector2{by.x, -by.y}; // in quads, y points down
}

void CanvasText::SetCharacterColor(size_t character, Color newColor) {
    UpdateLines();
    layout.SetColor(character, newColor);
}

Vector2 CanvasText::RenderedSize() const {
    UpdateLines();
    return layout.Size();
}

// Lines that don't fit extend past the rectangle.
Rect CanvasText::OwnBounds() const { return LinesBounds().Union(CanvasRect::PaintedBoundsOf(*GetObject())); }

void CanvasText::Draw(Painter& painter) { painter.Draw(layout, LinesBounds().Position(), color, outline); }

bool CanvasText::IsTouchedAt(Vector2 worldPoint) const {
    return takesHits && CanvasRect::Contains(*GetObject(), worldPoint) &&
           Canvas::CanBeTouched(*GetObject(), worldPoint);
}

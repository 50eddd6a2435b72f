#include "engine/draw/TextRenderer.h"

#include <limits>

COMPONENT(TextRenderer)

void TextRenderer::Fields(Archive& archive) {
    Renderer::Fields(archive);
    EACH_FIELD(archive, text, width);
    archive("fontSize", style.size);
    archive("bold", style.bold);
    archive("align", style.align);
    archive("outlineWidth", outline.width);
    archive("outlineColor", outline.color);
}

void TextRenderer::Arrange() const {
    layout.Set(text, style);
    layout.Arrange(width > 0 ? width : std::numeric_limits<float>::infinity());
}

Rect TextRenderer::OwnBounds() const {
    Arrange();
    Vector2 size = layout.Size();
    if (width > 0) size.x = width;
    return {-size.x / 2, -size.y / 2, size.x, size.y};
}

void TextRenderer::Draw(Painter& painter) { painter.Draw(layout, OwnBounds().Position(), color, outline); }

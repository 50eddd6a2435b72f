#include "engine/canvas/CanvasImage.h"

#include "engine/base/Maths.h"
#include "engine/canvas/Canvas.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Painter.h"

#include <array>

COMPONENT(CanvasImage)

void CanvasImage::Fields(Archive& archive) {
    SpriteRenderer::Fields(archive);
    EACH_FIELD(archive, fillKind, fill, stretches, slices, round, takesHits);
}

void CanvasImage::FadeTo(float alpha, double seconds) {
    fadeEnd = alpha;
    fadeSpeed = seconds > 0 ? std::abs(alpha - fade) / float(seconds) : 0;
    if (fadeSpeed == 0) fade = alpha;
}

void CanvasImage::Advance(float seconds) { fade = MoveTowards(fade, fadeEnd, fadeSpeed * seconds); }

Rect CanvasImage::OwnBounds() const { return CanvasRect::PaintedBoundsOf(*GetObject()); }

void CanvasImage::DrawShape(Painter& painter) {
    const Color own = std::exchange(color, Color::White());
    Draw(painter);
    color = own;
}

void CanvasImage::Draw(Painter& painter) {
    Rect whole = OwnBounds();
    if (sprite && !stretches && slices == Sides<float>{}) {
        const Vector2 size = sprite.area.Size();
        const Vector2 fitting = size * std::min(whole.width / size.x, whole.height / size.y);
        whole = {whole.Center().x - fitting.x / 2, whole.Center().y - fitting.y / 2, fitting.x, fitting.y};
    }
    const float share = fillKind == FillKind::Whole ? 1 : std::clamp(fill, 0.f, 1.f);
    if (share == 0 || whole.width <= 0 || whole.height <= 0) return;

    painter.PushAlpha(fade);
    if (fillKind == FillKind::Radial && share < 1) {
        DrawSector(painter, whole);
    } else {
        Rect part = whole;
        if (fillKind == FillKind::Horizontal) part.width *= share;
        if (fillKind == FillKind::Vertical) part.height *= share, part.y = whole.Bottom() - part.height;
        DrawSlices(painter, whole, part);
    }
    painter.PopAlpha();
}

// Draws the parts of the image inside `part`, in up to nine slices whose middle ones stretch.
void CanvasImage::DrawSlices(Painter& painter, const Rect& whole, const Rect& part) const {
    const Corners corners{round, round, round, round};
    if (!sprite && !material) return painter.Draw(Box{.rect = part, .radii = corners, .color = color});
    if (slices == Sides<float>{}) {
        Sprite shown = sprite;
        const Vector2 scale = sprite.area.Size() / whole.Size();
        const Vector2 corner = sprite.area.Position() + (part.Position() - whole.Position()) * scale;
        shown.area = {corner.x, corner.y, part.width * scale.x, part.height * scale.y};
        return painter.Draw(Box{
            .rect = part, .radii = corners, .picture = &shown, .tint = color, .material = material.get()});
    }
    // Borders shrink if they don't fit.
    const float fits = std::min({1.f, whole.width / std::max(slices.left + slices.right, 0.01f),
                                 whole.height / std::max(slices.top + slices.bottom, 0.01f)});
    const Rect& area = sprite.area;
    const Vector2 sheet = sprite.texture->Size();
    const std::array<float, 4> x{whole.x, whole.x + slices.left * fits, whole.Right() - slices.right * fits,
                                 whole.Right()};
    const std::array<float, 4> y{whole.y, whole.y + slices.top * fits, whole.Bottom() - slices.bottom * fits,
                                 whole.Bottom()};
    const std::array<float, 4> u{area.x, area.x + slices.left, area.Right() - slices.right, area.Right()};
    const std::array<float, 4> v{area.y, area.y + slices.top, area.Bottom() - slices.bottom, area.Bottom()};
    Mesh mesh;
    for (size_t row = 0; row < 3; ++row)
        for (size_t column = 0; column < 3; ++column) {
            const Rect cell{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            const Rect seen = cell.Intersect(part);
            if (seen.width <= 0 || seen.height <= 0) continue;
            const auto corner = [&](float px, float py) {
                const Vector2 at{Lerp(u[column], u[column + 1], (px - cell.x) / cell.width),
                                 Lerp(v[row], v[row + 1], (py - cell.y) / cell.height)};
                return Mesh::Vertex{{px, py}, at / sheet, color};
            };
            mesh.AddQuad({corner(seen.x, seen.y), corner(seen.Right(), seen.y),
                          corner(seen.Right(), seen.Bottom()), corner(seen.x, seen.Bottom())});
        }
    painter.Draw(mesh, sprite, material.get());
}

// Clockwise from the top: triangles from the center to the edges, with a vertex at each corner.
void CanvasImage::DrawSector(Painter& painter, const Rect& whole) const {
    const Vector2 sheet = sprite ? sprite.texture->Size() : Vector2{1, 1};
    const Rect area = sprite ? sprite.area : Rect{0, 0, 1, 1};
    const auto vertex = [&](Vector2 at) { // as fractions of the whole
        return Mesh::Vertex{whole.Position() + at * whole.Size(),
                            (area.Position() + at * area.Size()) / sheet, color};
    };
    const auto onSide = [](float turn) {
        const float angle = turn * 2 * Pi;
        const Vector2 way{std::sin(angle), -std::cos(angle)};
        return Vector2{0.5f, 0.5f} + way * (0.5f / std::max(std::abs(way.x), std::abs(way.y)));
    };
    Mesh mesh;
    mesh.vertices = {vertex({0.5f, 0.5f}), vertex({0.5f, 0})};
    for (float corner : {0.125f, 0.375f, 0.625f, 0.875f})
        if (corner < fill) mesh.vertices.push_back(vertex(onSide(corner)));
    mesh.vertices.push_back(vertex(onSide(fill)));
    for (uint32_t i = 2; i < mesh.vertices.size(); ++i)
        mesh.triangles.insert(mesh.triangles.end(), {0, i - 1, i});
    painter.Draw(mesh, sprite, material.get());
}

bool CanvasImage::IsTouchedAt(Vector2 worldPoint) const {
    return takesHits && CanvasRect::Contains(*GetObject(), worldPoint) &&
           Canvas::Reaches(*GetObject(), worldPoint);
}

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
    const Color ownColor = color;
    color = Color::White();
    Draw(painter);
    color = ownColor;
}

Rect CanvasImage::PictureBounds() const {
    const Rect bounds = OwnBounds();
    const bool keepsProportions = sprite && !stretches && slices == Sides<float>{};
    if (!keepsProportions) return bounds;
    const Vector2 size = sprite.area.Size();
    const Vector2 fittingSize = size * std::min(bounds.width / size.x, bounds.height / size.y);
    const Vector2 corner = bounds.Center() - fittingSize / 2;
    return {corner.x, corner.y, fittingSize.x, fittingSize.y};
}

void CanvasImage::Draw(Painter& painter) {
    const Rect whole = PictureBounds();
    const float share = fillKind == FillKind::Whole ? 1 : std::clamp(fill, 0.f, 1.f);
    if (share == 0 || whole.width <= 0 || whole.height <= 0) return;

    painter.PushAlpha(fade);
    if (fillKind == FillKind::Radial && share < 1) {
        DrawSector(painter, whole);
    } else {
        Rect part = whole;
        if (fillKind == FillKind::Horizontal) part.width *= share;
        if (fillKind == FillKind::Vertical) {
            part.height *= share;
            part.y = whole.Bottom() - part.height;
        }
        DrawPart(painter, whole, part);
    }
    painter.PopAlpha();
}

void CanvasImage::DrawPart(Painter& painter, const Rect& whole, const Rect& part) const {
    const bool isSliced = sprite && slices != Sides<float>{};
    if (isSliced) {
        DrawSlices(painter, whole, part);
        return;
    }
    const Corners corners{round, round, round, round};
    if (!sprite && !material) {
        painter.Draw(Box{.rect = part, .radii = corners, .color = color});
        return;
    }
    // Cuts the same part out of the sprite. If there's only a material, `shown` is empty and has no effect.
    const Vector2 scale = sprite.area.Size() / whole.Size();
    const Vector2 corner = sprite.area.Position() + (part.Position() - whole.Position()) * scale;
    Sprite shown = sprite;
    shown.area = {corner.x, corner.y, part.width * scale.x, part.height * scale.y};
    painter.Draw(
        Box{.rect = part, .radii = corners, .picture = &shown, .tint = color, .material = material.get()});
}

Sides<float> CanvasImage::SliceBordersIn(const Rect& whole) const {
    const float horizontalFit = whole.width / std::max(slices.left + slices.right, 0.01f);
    const float verticalFit = whole.height / std::max(slices.top + slices.bottom, 0.01f);
    const float scale = std::min({1.f, horizontalFit, verticalFit});
    return {slices.left * scale, slices.top * scale, slices.right * scale, slices.bottom * scale};
}

namespace {
// A rectangle cut into three rows and three columns by its borders.
struct SliceGrid {
    std::array<float, 4> x, y; // where the columns and rows begin and end

    SliceGrid(const Rect& whole, const Sides<float>& borders)
        : x{whole.x, whole.x + borders.left, whole.Right() - borders.right, whole.Right()},
          y{whole.y, whole.y + borders.top, whole.Bottom() - borders.bottom, whole.Bottom()} {}

    Rect Slice(size_t column, size_t row) const {
        return {x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
    }
};
} // namespace

// The point that ends up at `point` when `source` is stretched to fill `target`.
static Vector2 SourceOf(Vector2 point, const Rect& source, const Rect& target) {
    const float shareX = std::clamp((point.x - target.x) / target.width, 0.f, 1.f);
    const float shareY = std::clamp((point.y - target.y) / target.height, 0.f, 1.f);
    return {source.x + source.width * shareX, source.y + source.height * shareY};
}

// Draws up to nine slices: the corners keep their size, the others stretch.
void CanvasImage::DrawSlices(Painter& painter, const Rect& whole, const Rect& part) const {
    const SliceGrid canvasGrid(whole, SliceBordersIn(whole)), textureGrid(sprite.area, slices);
    const Vector2 textureSize = sprite.texture->Size();
    Mesh mesh;
    for (size_t row = 0; row < 3; ++row)
        for (size_t column = 0; column < 3; ++column) {
            const Rect target = canvasGrid.Slice(column, row), source = textureGrid.Slice(column, row);
            const Rect shown = target.Intersect(part);
            if (shown.width <= 0 || shown.height <= 0) continue;
            const auto vertex = [&](Vector2 point) {
                return Mesh::Vertex{point, SourceOf(point, source, target) / textureSize, color};
            };
            mesh.AddQuad({vertex({shown.x, shown.y}), vertex({shown.Right(), shown.y}),
                          vertex({shown.Right(), shown.Bottom()}), vertex({shown.x, shown.Bottom()})});
        }
    painter.Draw(mesh, sprite, material.get());
}

// Where a clock hand that has turned this far meets the edge of a square clock: 0 is at the top, 0.25 on the
// right. The square extends from {0, 0} to {1, 1}, with y down.
static Vector2 SquareEdgeAt(float turn) {
    const float angle = turn * 2 * Pi;
    const Vector2 direction{std::sin(angle), -std::cos(angle)};
    const float longerSide = std::max(std::abs(direction.x), std::abs(direction.y));
    return Vector2{0.5f, 0.5f} + direction * (0.5f / longerSide);
}

// Draws the part of the picture that a clock hand sweeps, starting at the top: `fill` is its share of a full
// turn. That part consists of triangles from the center to the edges, with a vertex at each corner.
void CanvasImage::DrawSector(Painter& painter, const Rect& whole) const {
    const Vector2 textureSize = sprite ? sprite.texture->Size() : Vector2{1, 1};
    const Rect area = sprite ? sprite.area : Rect{0, 0, 1, 1};
    const auto vertex = [&](Vector2 fraction) { // {0, 0} is the upper left corner, {1, 1} the lower right
        return Mesh::Vertex{whole.Position() + fraction * whole.Size(),
                            (area.Position() + fraction * area.Size()) / textureSize, color};
    };
    Mesh mesh;
    mesh.vertices = {vertex({0.5f, 0.5f}), vertex({0.5f, 0})};
    for (float cornerTurn : {0.125f, 0.375f, 0.625f, 0.875f}) // the corners, clockwise from the upper right
        if (cornerTurn < fill) mesh.vertices.push_back(vertex(SquareEdgeAt(cornerTurn)));
    mesh.vertices.push_back(vertex(SquareEdgeAt(fill)));
    // Each triangle goes from the center, vertex 0, to two neighbors on the edge.
    for (uint32_t i = 2; i < mesh.vertices.size(); ++i)
        mesh.triangles.insert(mesh.triangles.end(), {0, i - 1, i});
    painter.Draw(mesh, sprite, material.get());
}

bool CanvasImage::IsTouchedAt(Vector2 worldPoint) const {
    return takesHits && CanvasRect::Contains(*GetObject(), worldPoint) &&
           Canvas::CanBeTouched(*GetObject(), worldPoint);
}

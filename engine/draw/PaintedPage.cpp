#include "engine/draw/PaintedPage.h"

#include "engine/base/RectAround.h"
#include "engine/draw/Font.h"
#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/TextLayout.h"

#include <algorithm>
#include <optional>

Rect WithoutBorder(const Rect& r, const Sides<float>& border) {
    return {r.x + border.left, r.y + border.top, r.width - border.left - border.right,
            r.height - border.top - border.bottom};
}

Rect Rounded(const Rect& r) {
    float left = std::round(r.x), top = std::round(r.y);
    return {left, top, std::round(r.Right()) - left, std::round(r.Bottom()) - top};
}

namespace {

Rect Inset(const Rect& r, float by) { return {r.x + by, r.y + by, r.width - 2 * by, r.height - 2 * by}; }

bool Holds(const Rect& outer, const Rect& inner) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.Right() <= outer.Right() &&
           inner.Bottom() <= outer.Bottom();
}

Corners Fitted(const Corners& r, Vector2 size) {
    float factor = 1;
    auto fit = [&](float a, float b, float side) {
        if (a + b > side) factor = std::min(factor, side / (a + b));
    };
    fit(r.topLeft, r.topRight, size.x);
    fit(r.bottomLeft, r.bottomRight, size.x);
    fit(r.topLeft, r.bottomLeft, size.y);
    fit(r.topRight, r.bottomRight, size.y);
    return {r.topLeft * factor, r.topRight * factor, r.bottomRight * factor, r.bottomLeft * factor};
}

// The uv range of part of a texture, or of a one-pixel picture if there's no texture.
Sides<float> UvArea(const Texture* texture, const Rect& area) {
    if (!texture) return {0, 0, 1, 1};
    Vector2 size = texture->Size();
    constexpr float half = 0.5f; // a pixel, so nothing outside the area shows
    return {(area.x + half) / size.x, (area.y + half) / size.y, (area.Right() - half) / size.x,
            (area.Bottom() - half) / size.y};
}

// Which mipmap level of a picture to read; 0 is the picture itself. Each level is used down to half its size,
// since no pixels are skipped until then and a smaller level would blur as it moves. In between, both levels
// are read, which takes longer, so the switch to the smaller one is quick.
float LevelOf(Vector2 texelsPerPixel) {
    const float exact = std::log2(std::max({texelsPerPixel.x, texelsPerPixel.y, 1.f}));
    const float whole = std::floor(exact);
    return std::max(whole - 1 + std::min((exact - whole) / 0.07f, 1.f), 0.f);
}

float Largest(const Corners& r) { return std::max({r.topLeft, r.topRight, r.bottomRight, r.bottomLeft}); }

// The whole pixels inside a large upright box that its edges and corners don't touch, in points from its
// center. They make up most of a page and are quick to fill.
std::optional<Rect> Inside(const Box& box, const BoxVertex& vertex, const Affine& transform,
                           float fewestPixels) {
    if (transform.right.x <= 0 || transform.down.y <= 0 || transform.right.y != 0 || transform.down.x != 0)
        return {};
    Vector2 scale = vertex.pixelsPerPoint, center = transform(box.rect.Center());
    float corner = Largest(vertex.radii) * 0.3f;
    Vector2 first = -vertex.halfSize + Vector2{box.border.left + corner, box.border.top + corner};
    Vector2 last = vertex.halfSize - Vector2{box.border.right + corner, box.border.bottom + corner};
    first = center + first * scale;
    last = center + last * scale;
    first = {std::ceil(first.x), std::ceil(first.y)};
    last = {std::floor(last.x), std::floor(last.y)};
    Vector2 size = last - first;
    if (size.x <= 0 || size.x * size.y < fewestPixels) return {};
    first = (first - center) / scale;
    return Rect{first.x, first.y, size.x / scale.x, size.y / scale.y};
}

} // namespace

void PaintedPage::Begin(const Target& onto, float pixelsPerPoint) {
    target = onto;
    density = pixelsPerPoint;
    transforms = {Affine::Scale({pixelsPerPoint, pixelsPerPoint})};
    clips = {{.bounds = {0, 0, float(target.width), float(target.height)}}};
    clipStack = {0};
    alphas = {1};
    layers.assign(1, {});
    finished.clear();
    vertices.boxes.clear();
    vertices.glyphs.clear();
    vertices.triangles.clear();
    contents = {};
    hidesOthers = false;
    hasMaterials = false;
}

void PaintedPage::Add(DrawState state, const Rect& bounds, size_t first, size_t count) {
    if (!IsSeen(bounds) || alphas.back() <= 0) return;
    const Clip& clip = clips[size_t(clipStack.back())];
    if (!Holds(clip.bounds, bounds) || (clip.shaped && !Holds(clip.clear, bounds))) {
        state.clip = clipStack.back();
        if (clip.shaped) state.traits |= DrawState::Clipped;
    }
    if (clip.mask) {
        state.clip = clipStack.back();
        state.traits |= DrawState::Masked;
    }
    Item item{bounds.Intersect(clip.bounds), uint32_t(first), uint32_t(count)};
    if (alphas.back() < 1) vertices.Fade(state, item, alphas.back());
    if (state == DrawState{} && layers.size() == 1 && vertices.boxes[first * 4].IsOpaque() &&
        Holds(Rounded(bounds), clips[0].bounds)) { // it hides everything below
        layers[0].batches.clear();
        finished.clear();
        hidesOthers = true;
    }
    layers.back().Add(state, item);
}

unsigned PaintedPage::Use(Texture* texture, const Material* material) {
    if (material) {
        material->AddTo(contents);
        hasMaterials = true;
    }
    unsigned handle = texture ? texture->Handle() : 0; // may draw it first
    if (texture) contents.Add(texture->Contents());
    return handle;
}

// --- Boxes, meshes, text ---

void PaintedPage::AddBox(const Box& box, const Affine& transform, Texture* texture, Rect area, Rect behind) {
    Vector2 pixelsPerPoint{transform.right.Length(), transform.down.Length()};
    if (box.rect.width <= 0 || box.rect.height <= 0 || pixelsPerPoint.x <= 0 || pixelsPerPoint.y <= 0) return;
    if (!IsSeen(transform.Bounds(box.rect))) return;

    BoxVertex vertex;
    vertex.halfSize = box.rect.Size() / 2;
    vertex.pixelsPerPoint = pixelsPerPoint;
    vertex.radii = Fitted(box.radii, box.rect.Size());
    vertex.color = box.color;
    vertex.tint = box.tint;
    vertex.border = box.border;
    const auto& sides = box.borderColor;
    vertex.borderColor = {sides.left, sides.top, sides.right, sides.bottom};

    DrawState state;
    Vector2 textureSize = texture ? texture->Size() : Vector2{1, 1};
    if (area.width > 0) {
        state = {DrawState::WithPicture, box.material, Use(texture, box.material)};
        vertex.uvArea = UvArea(texture, area);
        const Vector2 texels = behind.Size() * (texture ? texture->Detail() : 1);
        vertex.level = LevelOf(texels / (box.rect.Size() * pixelsPerPoint));
    }
    bool hasBorder = box.border != Sides<float>{};
    // The box is invisible for now, but its picture has been requested so it's ready when the box appears.
    if (box.color.a <= 0 && box.tint.a <= 0 && !hasBorder) return;
    int edges = DrawState::WithEdges | (hasBorder ? DrawState::WithBorder : 0);

    auto add = [&](int traits, Vector2 from, Vector2 to) { // relative to the box's center
        Vector2 center = box.rect.Center(), size = to - from;
        Rect covered = Rect{center.x + from.x, center.y + from.y, size.x, size.y}.Intersect(box.rect);
        if (covered.width <= 0 || covered.height <= 0) return;
        for (Vector2 local : {from, {to.x, from.y}, to, {from.x, to.y}}) {
            vertex.local = local;
            vertex.position = transform(center + local);
            vertex.uv = (behind.Center() + local / box.rect.Size() * behind.Size()) / textureSize;
            vertices.boxes.push_back(vertex);
        }
        Add({state.traits | traits, state.material, state.texture}, transform.Bounds(covered),
            vertices.boxes.size() / 4 - 1, 1);
    };

    // Smooth edges extend half a pixel further out.
    Vector2 reach = vertex.halfSize + Vector2{1, 1} / pixelsPerPoint;
    // Splitting a box costs another draw call. For a plain picture, that only pays off if the box is large.
    const bool isPlainPicture = texture && box.radii == Corners{} && !hasBorder;
    auto inside = Inside(box, vertex, transform, isPlainPicture ? 60'000 : 1500);
    if (!inside) return add(edges, -reach, reach);
    Vector2 from = inside->Position(), to = from + inside->Size();
    add(0, from, to);
    add(edges, -reach, {reach.x, from.y});
    add(edges, {-reach.x, from.y}, {from.x, to.y});
    add(edges, {to.x, from.y}, {reach.x, to.y});
    add(edges, {-reach.x, to.y}, reach);
}

void PaintedPage::AddMesh(const Mesh& mesh, const Sprite& picture, const Material* material) {
    const Affine& transform = transforms.back();
    TriangleVertex corner{.uvArea = UvArea(picture.texture.get(), picture.area)};
    auto& corners = vertices.triangles;
    const size_t before = corners.size();
    for (uint32_t index : mesh.triangles) {
        const Mesh::Vertex& vertex = mesh.vertices[index];
        corner.position = transform(vertex.position);
        corner.uv = vertex.uv;
        corner.color = vertex.color;
        corners.push_back(corner);
    }
    DrawState state{DrawState::Triangles, material, Use(picture.texture.get(), material)};
    if (picture || material) state.traits |= DrawState::WithPicture;
    const Rect bounds = RectAround(std::span(corners).subspan(before), &TriangleVertex::position);
    Add(state, bounds, before / 3, mesh.triangles.size() / 3);
}

// Text at rest is drawn pixel for pixel. Text that grows, shrinks or turns uses larger glyphs in a few sizes,
// drawn at subpixel positions.
void PaintedPage::AddLetters(const TextLayout& text, const Affine& transform,
                             const std::vector<Color>& colors, float outline) {
    const float size = text.style.size, scale = std::sqrt(std::abs(transform.Determinant()));
    bool atRest = transform.right == Vector2{density, 0} && transform.down == Vector2{0, density} &&
                  size * scale <= GlyphAtlas::LargestSize;
    float pixelSize = size * scale;
    if (!atRest)
        pixelSize = std::min(std::exp2(std::ceil(std::log2(pixelSize) * 4) / 4), GlyphAtlas::LargestSize);

    size_t firstQuad = vertices.glyphs.size() / 4;
    Rect bounds;
    for (size_t i = 0; i < text.letters.size(); i++) {
        const auto& letter = text.letters[i];
        if (letter.glyph == letter.Blank) continue;
        const TextLayout::Quad& quad = text.quads[i];
        GlyphAtlas::Glyph glyph{text.looks[letter.look].bold, letter.glyph, pixelSize, outline};
        const Rect& ink = Font::Get(glyph.bold).Ink(glyph.id);
        if (ink.width <= 0) continue; // such as a non-breaking space
        if (atRest) {
            Vector2 pen = transform(quad[0] - ink.Position() * size);
            float left = std::floor(pen.x * 4 + 0.5f) / 4, whole = std::floor(left);
            glyph.quarter = int((left - whole) * 4);
            AddGlyph(atlas.Get(glyph), Affine::Move({whole, std::round(pen.y)}), colors[letter.look], bounds);
        } else {
            Affine place{(quad[1] - quad[0]) / (ink.width * pixelSize),
                         (quad[3] - quad[0]) / (ink.height * pixelSize), quad[0]};
            place = place * Affine::Move(-ink.Position() * pixelSize);
            AddGlyph(atlas.Get(glyph), transform * place, colors[letter.look], bounds);
        }
    }
    size_t count = vertices.glyphs.size() / 4 - firstQuad;
    if (count > 0) Add({DrawState::Glyphs}, bounds, firstQuad, count);
}

// `place` maps the glyph's pixels onto the page. `bounds` grows to include them.
void PaintedPage::AddGlyph(const GlyphAtlas::Cell& cell, const Affine& place, Rgba color, Rect& bounds) {
    Rect pixels{float(cell.left), float(cell.top), float(cell.width), float(cell.height)};
    auto right = uint16_t(cell.x + cell.width), bottom = uint16_t(cell.y + cell.height);
    vertices.glyphs.insert(vertices.glyphs.end(),
                           {{place(pixels.Position()), color, cell.x, cell.y, cell.layer},
                            {place({pixels.Right(), pixels.y}), color, right, cell.y, cell.layer},
                            {place({pixels.Right(), pixels.Bottom()}), color, right, bottom, cell.layer},
                            {place({pixels.x, pixels.Bottom()}), color, cell.x, bottom, cell.layer}});
    Rect placed = place.Bounds(pixels);
    bounds = bounds.Union(placed);
}

// --- Clips and layers ---

void PaintedPage::PushOpacity(float opacity) {
    layers.push_back({.opacity = std::clamp(opacity, 0.f, 1.f) * alphas.back()});
    alphas.push_back(1);
}

void PaintedPage::PopOpacity() {
    alphas.pop_back();
    CloseLayer();
}

void PaintedPage::PushClip(const Rect& box, const Corners& radii, const Sides<float>& border) {
    const Affine& transform = transforms.back();
    const Clip& outer = clips[size_t(clipStack.back())];
    Clip clip = outer;
    clip.hasLayer = false;
    const Rect rect = WithoutBorder(box, border);
    Rect bounds = transform.Bounds(rect);
    clip.bounds = Rounded(bounds).Intersect(outer.bounds);
    bool upright = transform.right.y == 0 && transform.down.x == 0;
    if (!upright || Largest(radii) > 0) {
        clip.shaped = true;
        clip.toLocal = Affine::Move(-rect.Center()) * transform.Inverse();
        clip.halfSize = rect.Size() / 2;
        clip.pixelsPerPoint = {transform.right.Length(), transform.down.Length()};
        clip.radii = Fitted(radii, box.Size());
        clip.border = border;
        float taken = Largest(clip.radii) * std::max(clip.pixelsPerPoint.x, clip.pixelsPerPoint.y) * 0.3f;
        clip.clear = upright ? Inset(bounds, taken) : Rect{};
        // Only one shape can clip at a time. If two overlap, the outer one clips the inner one's contents as
        // a whole.
        if (outer.shaped && !Holds(outer.clear, clip.bounds)) {
            layers.push_back({.isClipped = true});
            clip.hasLayer = true;
            clip.mask = nullptr;
        }
    }
    clips.push_back(clip);
    clipStack.push_back(int(clips.size()) - 1);
}

// Returns a layer with whatever the shape draws, which may be nothing.
Layer PaintedPage::Record(const std::function<void()>& shape) {
    layers.emplace_back();
    alphas.push_back(1);
    shape();
    alphas.pop_back();
    Layer layer = std::move(layers.back());
    layers.pop_back();
    FinishByItself(layer);
    return layer;
}

// The shape is drawn with the current clips applied, so the mask includes them.
void PaintedPage::PushMask(const std::function<void()>& shape) {
    Layer mask = Record(shape);
    const Rect bounds = mask.texture ? mask.area : Rect{};
    PushClip({.bounds = bounds}, std::move(mask));
}

void PaintedPage::PushHole(const std::function<void()>& shape) {
    Layer mask = Record(shape);
    const Clip& outer = clips[size_t(clipStack.back())];
    const bool hasLayer = outer.shaped || outer.mask; // to clip everything once more
    if (hasLayer) layers.push_back({.isClipped = true});
    PushClip({.bounds = outer.bounds, .hasLayer = hasLayer, .isHole = true}, std::move(mask));
}

void PaintedPage::PushClip(Clip clip, Layer mask) {
    clip.mask = mask.texture;
    clip.maskOrigin = mask.area.Position();
    if (mask.texture) finished.push_back(std::move(mask));
    clips.push_back(clip);
    clipStack.push_back(int(clips.size()) - 1);
}

void PaintedPage::PopClip() {
    const bool hasLayer = clips[size_t(clipStack.back())].hasLayer;
    clipStack.pop_back();
    if (hasLayer) CloseLayer();
}

void PaintedPage::CloseLayer() {
    Layer layer = std::move(layers.back());
    layers.pop_back();
    if (layer.opacity <= 0) return;
    if (!layer.isClipped && !layer.isUnion && (layer.opacity == 1 || layer.IsSparse())) {
        for (const Batch& batch : layer.batches)
            for (const Item& item : batch.items) {
                vertices.Fade(batch.state, item, layer.opacity);
                layers.back().Add(batch.state, item);
            }
        return;
    }
    if (!FinishByItself(layer)) return;
    clipStack.push_back(layer.isClipped ? clipStack.back() : 0);
    alphas.push_back(1); // its parts are already faded
    Rect drawn{0, 0, layer.area.width, layer.area.height};
    AddBox({.rect = layer.area, .tint = Color::White().WithAlpha(layer.opacity)}, {}, layer.texture, drawn,
           drawn);
    alphas.pop_back();
    clipStack.pop_back();
    finished.push_back(std::move(layer));
}

// Gives the layer a texture for the whole pixels it covers. Returns false if there are none.
bool PaintedPage::FinishByItself(Layer& layer) {
    float left = std::floor(layer.area.x - 0.5f), top = std::floor(layer.area.y - 0.5f);
    layer.area = Rect{left, top, std::ceil(layer.area.Right() + 0.5f) - left,
                      std::ceil(layer.area.Bottom() + 0.5f) - top}
                     .Intersect(clips[0].bounds);
    if (layer.area.width <= 0 || layer.area.height <= 0) return false;
    const auto& taken = layerTextures.Take(layer.area.Size(), *this);
    layer.texture = taken.texture.get();
    layer.target = {taken.target.framebuffer, int(layer.area.width), int(layer.area.height)};
    return true;
}

void PaintedPage::AddTo(Digest& digest) const {
    digest.Add(contents.Value(), vertices.boxes, vertices.glyphs, vertices.triangles);
    for (const Clip& clip : clips)
        digest.Add(clip.bounds, clip.shaped, clip.toLocal, clip.halfSize, clip.pixelsPerPoint, clip.radii,
                   clip.border, clip.maskOrigin, clip.isHole);
    for (auto* all : {&finished, &layers})
        for (const Layer& layer : *all)
            for (const Batch& batch : layer.batches) {
                const DrawState& state = batch.state;
                digest.Add(layer.area, layer.isUnion, state.traits, state.material, state.texture, state.clip,
                           batch.items);
            }
}

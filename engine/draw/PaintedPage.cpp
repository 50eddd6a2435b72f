#include "engine/draw/PaintedPage.h"

#include "engine/base/RectAround.h"
#include "engine/draw/Font.h"
#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/TextLayout.h"

#include <algorithm>

Rect WithoutBorder(const Rect& r, const Sides<float>& border) {
    return {r.x + border.left, r.y + border.top, r.width - border.left - border.right,
            r.height - border.top - border.bottom};
}

Rect WholePixels(const Rect& r) {
    const float left = std::round(r.x), top = std::round(r.y);
    return {left, top, std::round(r.Right()) - left, std::round(r.Bottom()) - top};
}

static bool IsTurned(const Affine& transform) { return transform.right.y != 0 || transform.down.x != 0; }

bool IsUpright(const Affine& transform) {
    return !IsTurned(transform) && transform.right.x > 0 && transform.down.y > 0;
}

namespace {

// How far a round corner reaches into its box, both horizontally and vertically, as a share of its radius.
// It's 1 - 1/√2, rounded up.
constexpr float DepthPerRadius = 0.3f;

Rect Inset(const Rect& r, float by) { return {r.x + by, r.y + by, r.width - 2 * by, r.height - 2 * by}; }

bool Contains(const Rect& outer, const Rect& inner) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.Right() <= outer.Right() &&
           inner.Bottom() <= outer.Bottom();
}

bool IsEmpty(Vector2 size) { return size.x <= 0 || size.y <= 0; }

// Reduces all radii by the same factor if two neighbors are longer than the side between them.
Corners Fitted(const Corners& radii, Vector2 size) {
    float factor = 1;
    auto fit = [&](float a, float b, float side) {
        if (a + b > side) factor = std::min(factor, side / (a + b));
    };
    fit(radii.topLeft, radii.topRight, size.x);
    fit(radii.bottomLeft, radii.bottomRight, size.x);
    fit(radii.topLeft, radii.bottomLeft, size.y);
    fit(radii.topRight, radii.bottomRight, size.y);
    return {radii.topLeft * factor, radii.topRight * factor, radii.bottomRight * factor,
            radii.bottomLeft * factor};
}

float Largest(const Corners& r) { return std::max({r.topLeft, r.topRight, r.bottomRight, r.bottomLeft}); }

// The uv range of part of a texture, or of a one-pixel picture if there's no texture.
Sides<float> UvArea(const Texture* texture, const Rect& area) {
    if (!texture) return {0, 0, 1, 1};
    const Vector2 size = texture->Size();
    constexpr float half = 0.5f; // a pixel, so nothing outside the area shows
    return {(area.x + half) / size.x, (area.y + half) / size.y, (area.Right() - half) / size.x,
            (area.Bottom() - half) / size.y};
}

// Which mipmap level of a picture to read: 0 is the picture itself, and each next level is half as large. A
// level is used until it's shown at half its size, since no pixels are skipped until then and the next level
// would blur as it moves. During the switch, both are read, which takes longer, so the switch is short.
float MipmapLevel(Vector2 texelsPerPixel) {
    constexpr float SwitchLength = 0.07f; // in levels
    const float exactLevel = std::log2(std::max({texelsPerPixel.x, texelsPerPixel.y, 1.f}));
    const float newLevel = std::floor(exactLevel), oldLevel = newLevel - 1;
    const float switchProgress = std::min((exactLevel - newLevel) / SwitchLength, 1.f);
    return std::max(oldLevel + switchProgress, 0.f);
}

// A vertex with everything that's the same at all corners of a box.
BoxVertex VertexOf(const Box& box, Vector2 pixelsPerPoint) {
    BoxVertex vertex;
    vertex.halfSize = box.rect.Size() / 2;
    vertex.pixelsPerPoint = pixelsPerPoint;
    vertex.radii = Fitted(box.radii, box.rect.Size());
    vertex.color = box.color;
    vertex.tint = box.tint;
    vertex.border = box.border;
    const Sides<Color>& sides = box.borderColor;
    vertex.borderColor = {sides.left, sides.top, sides.right, sides.bottom};
    return vertex;
}

// The part of an upright box that its border, its round corners and its smooth edges don't touch. Such parts
// make up most of a page and are quick to fill. The part consists of whole pixels, but is returned in points
// from the box's center. There's none if the box isn't upright, or if it would have fewer than
// `minPixelCount` pixels.
std::optional<Rect> PlainInside(const Box& box, const BoxVertex& vertex, const Affine& transform,
                                float minPixelCount) {
    if (!IsUpright(transform)) return {};
    // The part's corners, in points from the box's center.
    const float cornerDepth = Largest(vertex.radii) * DepthPerRadius;
    const Vector2 topLeft =
        -vertex.halfSize + Vector2{box.border.left + cornerDepth, box.border.top + cornerDepth};
    const Vector2 bottomRight =
        vertex.halfSize - Vector2{box.border.right + cornerDepth, box.border.bottom + cornerDepth};

    // The same corners in pixels of the page. Smooth edges only touch pixels that a side cuts through, and
    // rounding inwards leaves those out.
    const Vector2 pixelsPerPoint = vertex.pixelsPerPoint;
    const Vector2 centerInPixels = transform(box.rect.Center());
    const Vector2 exactBegin = centerInPixels + topLeft * pixelsPerPoint;
    const Vector2 exactEnd = centerInPixels + bottomRight * pixelsPerPoint;
    const Vector2 begin{std::ceil(exactBegin.x), std::ceil(exactBegin.y)};
    const Vector2 end{std::floor(exactEnd.x), std::floor(exactEnd.y)};
    const Vector2 sizeInPixels = end - begin;
    if (IsEmpty(sizeInPixels) || sizeInPixels.x * sizeInPixels.y < minPixelCount) return {};

    // And back to points.
    const Vector2 position = (begin - centerInPixels) / pixelsPerPoint, size = sizeInPixels / pixelsPerPoint;
    return Rect{position.x, position.y, size.x, size.y};
}

// Sizes of glyphs for text that grows, shrinks or turns. There are four until the size doubles, so a tween
// needs few of them.
float NextGlyphSize(float pixelSize) {
    const float exponent = std::ceil(std::log2(pixelSize) * 4) / 4;
    return std::min(std::exp2(exponent), GlyphAtlas::LargestSize);
}

// Where a letter is drawn pixel for pixel. Between whole pixels, its glyph is shifted by quarters of a pixel,
// so that letters are evenly spaced.
struct PixelPosition {
    Vector2 wholePixel;
    int quarterPixels;
};

PixelPosition ClosestPixelPosition(Vector2 exact) {
    const float closestQuarter = std::floor(exact.x * 4 + 0.5f) / 4;
    const float left = std::floor(closestQuarter);
    return {.wholePixel = {left, std::round(exact.y)}, .quarterPixels = int((closestQuarter - left) * 4)};
}

// Where a letter's glyph has its origin on the baseline. The quad only surrounds the letter's ink, whose
// bounding box is `ink` for a font size of 1.
Vector2 GlyphOrigin(const TextLayout::Quad& quad, const Rect& ink, float size) {
    const Vector2 topLeft = quad[0];
    return topLeft - ink.Position() * size;
}

// Maps a glyph's pixels into a letter's quad. `ink` is its bounding box for a font size of 1.
Affine FitInto(const TextLayout::Quad& quad, const Rect& ink, float pixelSize) {
    const auto& [topLeft, topRight, bottomRight, bottomLeft] = quad;
    const Vector2 pixelRight = (topRight - topLeft) / (ink.width * pixelSize);
    const Vector2 pixelDown = (bottomLeft - topLeft) / (ink.height * pixelSize);
    const Affine fromInkCorner{pixelRight, pixelDown, topLeft};
    return fromInkCorner * Affine::Move(-ink.Position() * pixelSize);
}

// Gives a clip the shape of a rounded or turned box, without its border.
void SetShape(Clip& clip, const Rect& box, const Corners& radii, const Sides<float>& border,
              const Affine& transform) {
    const Rect inside = WithoutBorder(box, border);
    clip.isShaped = true;
    clip.toLocal = Affine::Move(-inside.Center()) * transform.Inverse();
    clip.halfSize = inside.Size() / 2;
    clip.pixelsPerPoint = {transform.right.Length(), transform.down.Length()};
    // The radii are those of the whole box. The shader subtracts the border from them.
    clip.radii = Fitted(radii, box.Size());
    clip.border = border;

    // A shape that isn't turned only cuts off corners. Inside a turned one, no area is known to stay uncut.
    clip.uncutArea = {};
    if (IsTurned(transform)) return;
    const float radiusInPixels = Largest(clip.radii) * std::max(clip.pixelsPerPoint.x, clip.pixelsPerPoint.y);
    clip.uncutArea = Inset(transform.Bounds(inside), radiusInPixels * DepthPerRadius);
}

} // namespace

void PaintedPage::Begin(const Target& onto, float pixelsPerPoint) {
    target = onto;
    density = pixelsPerPoint;
    transforms = {Affine::Scale({pixelsPerPoint, pixelsPerPoint})};
    // So far, the only clip is the whole page, which always applies, and the only layer is the page's own.
    clips = {{.bounds = {0, 0, float(target.width), float(target.height)}}};
    clipStack = {0};
    openLayers.assign(1, {});
    alphas = {1};
    finishedLayers.clear();
    vertices.boxes.clear();
    vertices.glyphs.clear();
    vertices.triangles.clear();
    contentsDigest = {};
    hidesPagesBelow = false;
    hasMaterials = false;
}

// Draws a range of quads or triangles that are already in `vertices`.
void PaintedPage::Add(DrawState state, const Rect& bounds, size_t first, size_t count) {
    const float alpha = alphas.back();
    if (!IsSeen(bounds) || alpha <= 0) return;
    ApplyClip(state, bounds);
    const Item item{bounds.Intersect(CurrentClip().bounds), uint32_t(first), uint32_t(count)};
    if (alpha < 1) vertices.Fade(state, item, alpha); // comes first, since CoversPage checks the opacity
    if (CoversPage(state, bounds, first)) {
        // Nothing below the item has to be drawn, neither on this page nor on earlier ones. CoversPage is
        // only true outside of groups, where the page's own layer is the only open one.
        openLayers[0].batches.clear();
        finishedLayers.clear();
        hidesPagesBelow = true;
    }
    openLayers.back().Add(state, item);
}

// Things well inside a clip are drawn without it, since that's faster and lets them share draw calls.
void PaintedPage::ApplyClip(DrawState& state, const Rect& bounds) const {
    const Clip& clip = CurrentClip();
    const bool isCut = !Contains(clip.bounds, bounds) || (clip.isShaped && !Contains(clip.uncutArea, bounds));
    if (isCut || clip.mask) state.clip = clipStack.back();
    if (isCut && clip.isShaped) state.traits |= DrawState::Clipped;
    if (clip.mask) state.traits |= DrawState::Masked;
}

bool PaintedPage::CoversPage(const DrawState& state, const Rect& bounds, size_t first) const {
    const bool isPlainBox = state == DrawState{}; // without a picture, smooth edges or a clip
    const bool isInGroup = openLayers.size() > 1;
    if (!isPlainBox || isInGroup) return false;
    return vertices.boxes[first * 4].IsOpaque() && Contains(WholePixels(bounds), PageBounds());
}

// Gets the texture and the material ready to be shown, and adds them to the page's digest. Returns the
// texture's handle, or 0 without a texture.
unsigned PaintedPage::RequestPicture(Texture* texture, const Material* material) {
    if (material) {
        material->AddTo(contentsDigest);
        hasMaterials = true;
    }
    if (!texture) return 0;
    const unsigned handle = texture->Handle(); // may draw the texture, which changes its ContentsId
    contentsDigest.Add(texture->ContentsId());
    return handle;
}

// --- Boxes, meshes, text ---

// Sets which part of a texture to paint and in which detail. `boxSizeOnTexture` is the size that the whole
// box would have on the texture.
static void SetPicture(BoxVertex& vertex, const Texture* texture, const Rect& pictureArea,
                       Vector2 boxSizeOnTexture) {
    vertex.uvArea = UvArea(texture, pictureArea);
    const Vector2 texels = boxSizeOnTexture * (texture ? texture->Detail() : 1);
    const Vector2 pixels = vertex.halfSize * 2 * vertex.pixelsPerPoint;
    vertex.level = MipmapLevel(texels / pixels);
}

// How many pixels the inside of a box must have to be worth drawing separately. That's faster, but costs
// another draw call. A plain picture gains less from it than other boxes.
static float MinInsidePixels(const Box& box, const Texture* texture) {
    const bool isPlainPicture = texture && box.radii == Corners{} && box.border == Sides<float>{};
    return isPlainPicture ? 60'000 : 1500;
}

// What all parts of a box have in common.
struct PaintedPage::BoxInfo {
    const Box& box;
    const Affine& transform;
    DrawState state;
    BoxVertex vertex;
    Rect boxOnTexture; // where the whole box would be on the texture, in its pixels
    Vector2 textureSize;
};

void PaintedPage::AddBox(const Box& box, const Affine& transform, Texture* texture, Rect pictureArea,
                         Rect boxOnTexture) {
    const Vector2 pixelsPerPoint{transform.right.Length(), transform.down.Length()};
    if (IsEmpty(box.rect.Size()) || IsEmpty(pixelsPerPoint)) return;
    if (!IsSeen(transform.Bounds(box.rect))) return;

    BoxVertex vertex = VertexOf(box, pixelsPerPoint);
    DrawState state;
    const bool hasPicture = pictureArea.width > 0; // a material can paint one without a texture
    if (hasPicture) {
        // This comes before the check for invisible boxes, so their pictures are ready once they appear.
        state = {.traits = DrawState::Painted,
                 .material = box.material,
                 .texture = RequestPicture(texture, box.material)};
        SetPicture(vertex, texture, pictureArea, boxOnTexture.Size());
    }
    const bool hasBorder = box.border != Sides<float>{};
    const bool isInvisible = box.color.a <= 0 && box.tint.a <= 0 && !hasBorder;
    if (isInvisible) return;

    const Vector2 textureSize = texture ? texture->Size() : Vector2{1, 1};
    const BoxInfo info{box, transform, state, vertex, boxOnTexture, textureSize};
    AddBoxParts(info, PlainInside(box, vertex, transform, MinInsidePixels(box, texture)));
}

// Draws the inside without edges, which is faster, and then the four parts around it. If there's no inside,
// the box is drawn as a whole.
void PaintedPage::AddBoxParts(const BoxInfo& info, const std::optional<Rect>& inside) {
    const bool hasBorder = info.box.border != Sides<float>{};
    const int edges = hasBorder ? DrawState::WithEdges | DrawState::WithBorder : DrawState::WithEdges;
    // Smooth edges extend half a pixel beyond the box. A whole pixel leaves enough space for them.
    const Vector2 outer = info.vertex.halfSize + Vector2{1, 1} / info.vertex.pixelsPerPoint;
    if (!inside) {
        AddBoxPart(info, edges, -outer, outer);
        return;
    }
    const Vector2 from = inside->Position(), to = from + inside->Size();
    constexpr int noEdges = 0;
    AddBoxPart(info, noEdges, from, to);
    AddBoxPart(info, edges, -outer, {outer.x, from.y});          // above it
    AddBoxPart(info, edges, {-outer.x, from.y}, {from.x, to.y}); // on its left
    AddBoxPart(info, edges, {to.x, from.y}, {outer.x, to.y});    // on its right
    AddBoxPart(info, edges, {-outer.x, to.y}, outer);            // below it
}

// `from` and `to` are the part's top left and bottom right corners, relative to the box's center.
void PaintedPage::AddBoxPart(const BoxInfo& info, int traits, Vector2 from, Vector2 to) {
    const Rect& box = info.box.rect;
    const Vector2 center = box.Center(), corner = center + from, size = to - from;
    // A part can reach beyond the box, to leave space for smooth edges. That space doesn't count as covered.
    const Rect covered = Rect{corner.x, corner.y, size.x, size.y}.Intersect(box);
    if (IsEmpty(covered.Size())) return;

    BoxVertex vertex = info.vertex;
    const Vector2 topRight{to.x, from.y}, bottomLeft{from.x, to.y};
    for (Vector2 local : {from, topRight, to, bottomLeft}) {
        const Vector2 onTexture = info.boxOnTexture.Center() + local / box.Size() * info.boxOnTexture.Size();
        vertex.local = local;
        vertex.position = info.transform(center + local);
        vertex.uv = onTexture / info.textureSize;
        vertices.boxes.push_back(vertex);
    }
    DrawState state = info.state;
    state.traits |= traits;
    const size_t lastQuad = vertices.boxes.size() / 4 - 1;
    Add(state, info.transform.Bounds(covered), lastQuad, /*count*/ 1);
}

void PaintedPage::AddMesh(const Mesh& mesh, const Sprite& picture, const Material* material) {
    const Affine& transform = transforms.back();
    std::vector<TriangleVertex>& corners = vertices.triangles;
    const size_t firstCorner = corners.size();
    TriangleVertex corner{.uvArea = UvArea(picture.texture.get(), picture.area)};
    for (uint32_t index : mesh.triangles) {
        const Mesh::Vertex& vertex = mesh.vertices[index];
        corner.position = transform(vertex.position);
        corner.uv = vertex.uv;
        corner.color = vertex.color;
        corners.push_back(corner);
    }
    DrawState state{.traits = DrawState::Triangles,
                    .material = material,
                    .texture = RequestPicture(picture.texture.get(), material)};
    if (picture || material) state.traits |= DrawState::Painted;
    const Rect bounds = RectAround(std::span(corners).subspan(firstCorner), &TriangleVertex::position);
    const size_t firstTriangle = firstCorner / 3, triangleCount = mesh.triangles.size() / 3;
    Add(state, bounds, firstTriangle, triangleCount);
}

// Text at the page's own scale is drawn with glyphs of exactly its size, pixel for pixel. Text that grows,
// shrinks or turns uses larger glyphs in a few sizes, drawn at subpixel positions.
void PaintedPage::AddLetters(const TextLayout& text, const Affine& transform,
                             const std::vector<Color>& colors, float outline) {
    const float size = text.style.size;
    const float pixelsPerPoint = std::sqrt(std::abs(transform.Determinant()));
    const float exactPixelSize = size * pixelsPerPoint;
    const bool hasPageScale = transform.right == Vector2{density, 0} && transform.down == Vector2{0, density};
    const bool isPixelForPixel = hasPageScale && exactPixelSize <= GlyphAtlas::LargestSize;
    const float pixelSize = isPixelForPixel ? exactPixelSize : NextGlyphSize(exactPixelSize);

    const size_t firstQuad = vertices.glyphs.size() / 4;
    Rect bounds;
    for (size_t i = 0; i < text.letters.size(); i++) {
        const auto& letter = text.letters[i];
        if (letter.glyph == letter.Blank) continue;
        const TextLayout::Quad& quad = text.quads[i];
        GlyphAtlas::Glyph glyph{.bold = text.looks[letter.look].bold,
                                .id = letter.glyph,
                                .pixelSize = pixelSize,
                                .outline = outline};
        const Rect& ink = Font::Get(glyph.bold).InkBounds(glyph.id);
        if (ink.width <= 0) continue; // such as a non-breaking space

        Affine toPage; // from the glyph's pixels
        if (isPixelForPixel) {
            const PixelPosition position = ClosestPixelPosition(transform(GlyphOrigin(quad, ink, size)));
            glyph.quarterPixels = position.quarterPixels;
            toPage = Affine::Move(position.wholePixel);
        } else {
            toPage = transform * FitInto(quad, ink, pixelSize);
        }
        const Rect glyphBounds = AddGlyph(atlas.Get(glyph), toPage, colors[letter.look]);
        bounds = bounds.Union(glyphBounds);
    }
    const size_t count = vertices.glyphs.size() / 4 - firstQuad;
    if (count > 0) Add({.traits = DrawState::Glyphs}, bounds, firstQuad, count);
}

// `toPage` maps the glyph's pixels onto the page.
Rect PaintedPage::AddGlyph(const GlyphAtlas::Cell& cell, const Affine& toPage, Rgba color) {
    const Rect pixels{float(cell.left), float(cell.top), float(cell.width), float(cell.height)};
    const uint16_t atlasLeft = cell.atlasX, atlasTop = cell.atlasY;
    const auto atlasRight = uint16_t(atlasLeft + cell.width), atlasBottom = uint16_t(atlasTop + cell.height);
    vertices.glyphs.insert(
        vertices.glyphs.end(),
        {{toPage(pixels.Position()), color, atlasLeft, atlasTop, cell.layer},
         {toPage({pixels.Right(), pixels.y}), color, atlasRight, atlasTop, cell.layer},
         {toPage({pixels.Right(), pixels.Bottom()}), color, atlasRight, atlasBottom, cell.layer},
         {toPage({pixels.x, pixels.Bottom()}), color, atlasLeft, atlasBottom, cell.layer}});
    return toPage.Bounds(pixels);
}

// --- Clips and layers ---

void PaintedPage::PushOpacity(float opacity) {
    openLayers.push_back({.opacity = std::clamp(opacity, 0.f, 1.f) * alphas.back()});
    alphas.push_back(1); // the layer fades as a whole, so the things in it don't have to
}

void PaintedPage::PopOpacity() {
    alphas.pop_back();
    CloseLayer();
}

void PaintedPage::PushClip(const Rect& box, const Corners& radii, const Sides<float>& border) {
    const Affine& transform = transforms.back();
    const Clip& outer = CurrentClip();
    Clip clip = outer; // its shape and mask stay in effect unless they're replaced below
    clip.hasLayer = false;
    clip.bounds = WholePixels(transform.Bounds(WithoutBorder(box, border))).Intersect(outer.bounds);

    const bool needsShape = IsTurned(transform) || Largest(radii) > 0;
    if (needsShape) {
        const bool isCutByOuterShape = outer.isShaped && !Contains(outer.uncutArea, clip.bounds);
        if (isCutByOuterShape) OpenLayerFor(clip);
        SetShape(clip, box, radii, border, transform);
    }
    PushClip(clip);
}

// Only one shape and one mask can clip at a time. If a new clip replaces an outer shape or mask that's
// still needed, everything inside the new clip is drawn into a layer. The outer clip then applies to that
// layer as a whole, once PopClip has closed it.
void PaintedPage::OpenLayerFor(Clip& clip) {
    openLayers.push_back({.isClipped = true});
    clip.hasLayer = true;
    clip.mask = nullptr;
}

void PaintedPage::PushClip(const Clip& clip) {
    clips.push_back(clip);
    clipStack.push_back(int(clips.size()) - 1);
}

// Returns a layer with whatever the shape draws. If the layer has no texture, it's empty.
Layer PaintedPage::RecordMask(const std::function<void()>& shape) {
    openLayers.emplace_back();
    alphas.push_back(1); // the surrounding fade applies to what the mask clips, not to the mask itself
    shape();
    alphas.pop_back();
    Layer layer = std::move(openLayers.back());
    openLayers.pop_back();
    AssignTexture(layer);
    return layer;
}

// The shape is drawn with the current clips applied, so the mask includes them.
void PaintedPage::PushMask(const std::function<void()>& shape) {
    Layer mask = RecordMask(shape);
    const Rect bounds = mask.texture ? mask.area : Rect{}; // an empty shape hides everything
    PushMask({.bounds = bounds}, std::move(mask));
}

void PaintedPage::PushHole(const std::function<void()>& shape) {
    Layer mask = RecordMask(shape);
    const Clip& outer = CurrentClip();
    Clip hole{.bounds = outer.bounds, .isHole = true};
    if (outer.isShaped || outer.mask) OpenLayerFor(hole);
    PushMask(hole, std::move(mask));
}

void PaintedPage::PushMask(Clip clip, Layer mask) {
    clip.mask = mask.texture;
    clip.maskOrigin = mask.area.Position();
    if (mask.texture) finishedLayers.push_back(std::move(mask));
    PushClip(clip);
}

void PaintedPage::PopClip() {
    const bool hasLayer = CurrentClip().hasLayer;
    clipStack.pop_back();
    if (hasLayer) CloseLayer();
}

void PaintedPage::CloseLayer() {
    Layer layer = std::move(openLayers.back());
    openLayers.pop_back();
    if (layer.opacity <= 0) return;
    const bool mustFadeAsWhole = layer.opacity != 1 && !layer.CanFadeInParts();
    const bool needsTexture = layer.isClipped || layer.isUnion || mustFadeAsWhole;
    if (needsTexture)
        AddAsPicture(std::move(layer));
    else
        AddParts(layer);
}

// Adds everything in the layer to the one below, each part faded by itself.
void PaintedPage::AddParts(const Layer& layer) {
    for (const Batch& batch : layer.batches)
        for (const Item& item : batch.items) {
            vertices.Fade(batch.state, item, layer.opacity);
            openLayers.back().Add(batch.state, item);
        }
}

// Adds the layer to the one below as a single box that shows its texture. This way, it fades as a whole.
void PaintedPage::AddAsPicture(Layer layer) {
    if (!AssignTexture(layer)) return;
    // The layer's parts are already clipped and faded, so the box that shows them isn't. But if
    // OpenLayerFor opened the layer, the outer clip has yet to be applied.
    const int clip = layer.isClipped ? clipStack.back() : DrawState::WholePage;
    clipStack.push_back(clip);
    alphas.push_back(1);
    const Rect areaOnTexture{0, 0, layer.area.width, layer.area.height};
    const Color tint = Color::White().WithAlpha(layer.opacity);
    const Affine unchanged{}; // the layer's area is already in pixels of the page
    AddBox({.rect = layer.area, .tint = tint}, unchanged, layer.texture, areaOnTexture, areaOnTexture);
    alphas.pop_back();
    clipStack.pop_back();
    finishedLayers.push_back(std::move(layer));
}

// Extends the layer's area to whole pixels and gives it a texture for them. Returns false if there are none.
bool PaintedPage::AssignTexture(Layer& layer) {
    constexpr float edge = 0.5f; // how far smooth edges extend beyond the area, in pixels
    const float left = std::floor(layer.area.x - edge), top = std::floor(layer.area.y - edge);
    const float right = std::ceil(layer.area.Right() + edge), bottom = std::ceil(layer.area.Bottom() + edge);
    layer.area = Rect{left, top, right - left, bottom - top}.Intersect(PageBounds());
    if (IsEmpty(layer.area.Size())) return false;
    const LayerTextures::Entry& entry = layerTextures.Reserve(layer.area.Size(), *this);
    layer.texture = entry.texture.get();
    layer.target = {entry.target.framebuffer, int(layer.area.width), int(layer.area.height)};
    return true;
}

void PaintedPage::AddTo(Digest& digest) const {
    digest.Add(contentsDigest.Value(), vertices.boxes, vertices.glyphs, vertices.triangles);
    for (const Clip& clip : clips)
        digest.Add(clip.bounds, clip.isShaped, clip.toLocal, clip.halfSize, clip.pixelsPerPoint, clip.radii,
                   clip.border, clip.maskOrigin, clip.isHole);
    // A layer without batches shows nothing, so nothing is added for it.
    for (const auto* list : {&finishedLayers, &openLayers})
        for (const Layer& layer : *list)
            for (const Batch& batch : layer.batches) {
                const DrawState& state = batch.state;
                digest.Add(layer.area, layer.isUnion, state.traits, state.material, state.texture, state.clip,
                           batch.items);
            }
}

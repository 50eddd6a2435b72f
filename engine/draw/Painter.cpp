#include "engine/draw/Painter.h"
#include "engine/base/Event.h"
#include "engine/draw/Digest.h"
#include "engine/draw/Font.h"
#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Quads.h"
#include "engine/draw/TextLayout.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace {

Rect Inset(const Rect& r, float by) { return {r.x + by, r.y + by, r.width - 2 * by, r.height - 2 * by}; }

Rect WithoutBorder(const Rect& r, const Sides<float>& border) {
    return {r.x + border.left, r.y + border.top, r.width - border.left - border.right,
            r.height - border.top - border.bottom};
}

bool Holds(const Rect& outer, const Rect& inner) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.Right() <= outer.Right() &&
           inner.Bottom() <= outer.Bottom();
}

// The whole pixels that are at least half covered.
Rect Rounded(const Rect& r) {
    float left = std::round(r.x), top = std::round(r.y);
    return {left, top, std::round(r.Right()) - left, std::round(r.Bottom()) - top};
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

// Of a part of a texture, or of a picture of one pixel if there is none.
Sides<float> UvArea(const Texture* texture, const Rect& area) {
    if (!texture) return {0, 0, 1, 1};
    Vector2 size = texture->Size();
    constexpr float half = 0.5f; // a pixel: what lies beside the area must not shine in
    return {(area.x + half) / size.x, (area.y + half) / size.y, (area.Right() - half) / size.x,
            (area.Bottom() - half) / size.y};
}

// Which of a picture's smaller copies to read: 0 is the picture itself. A copy serves down to half its size,
// since none of its pixels is passed over until then, and a smaller one would blur as it moves. Between two
// whole numbers both are read, which takes longer, so they soon give way to the smaller one.
float LevelOf(Vector2 texelsPerPixel) {
    const float exact = std::log2(std::max({texelsPerPixel.x, texelsPerPixel.y, 1.f}));
    const float whole = std::floor(exact);
    return std::max(whole - 1 + std::min((exact - whole) / 0.07f, 1.f), 0.f);
}

float Largest(const Corners& r) { return std::max({r.topLeft, r.topRight, r.bottomRight, r.bottomLeft}); }

} // namespace

// Shaders and buffers with which all pages are drawn.
struct Painter::Studio {
    Quads quads;

    struct Pooled { // for layers
        std::unique_ptr<RenderTexture> texture;
        Target target;
        const Page* user = nullptr;
        int unusedPages = 0; // one after another
    };
    std::vector<Pooled> textures;

    struct Frame { // all that a target shows at once
        Target target;
        bool mayRemain = false;                        // its pages may answer Remains
        std::vector<uint64_t> looks = {};              // the numbers of its pages
        std::vector<std::unique_ptr<Page>> pages = {}; // without those that remain

        uint64_t Number(Color ground) const; // of all that it shows
    };
    std::vector<Frame> frames;                  // that are being recorded, each for the one before
    std::vector<std::unique_ptr<Page>> waiting; // while another one is drawn
    std::vector<std::unique_ptr<Page>> spare;   // finished ones, whose memory is used again

    void Tidy() {
        if (waiting.empty() && frames.empty()) quads.atlas.Trim();
    }
    void Draw(Page& recorded);
    void PutAway(std::unique_ptr<Page> done);
    void Add(const Look& look); // to the frame that is being recorded
    Frame Record(std::unique_ptr<Page>& open, const Target& target, bool mayRemain,
                 const std::function<void()>& draw);
};

struct Painter::Page {
    Studio& studio;
    Target target;
    float density = 1;
    std::vector<Affine> transforms;
    std::vector<Clip> clips; // all of the page
    std::vector<int> clipStack;
    std::vector<float> alphas;
    std::vector<Layer> layers;   // open, each within the one before
    std::vector<Layer> finished; // in an order in which they can be drawn
    Vertices vertices;
    Digest contents;                                // of its textures and materials
    bool hidesOthers = false;                       // that were drawn before
    std::vector<std::shared_ptr<Texture>> textures; // of its boxes
    bool hasMaterials = false;                      // which may change by themselves

    void Add(Way way, const Rect& bounds, size_t first, size_t count);
    bool IsSeen(const Rect& bounds) const { return bounds.Overlaps(clips[size_t(clipStack.back())].bounds); }
    unsigned Use(Texture* texture, const Material* material);
    void AddBox(const Box& box, const Affine& transform, Texture* texture = nullptr, Rect area = {},
                Rect behind = {});
    void AddLetters(const TextLayout& text, const Affine& transform, const std::vector<Color>& colors,
                    float outline = 0);
    void AddGlyph(const GlyphAtlas::Cell& cell, const Affine& place, Rgba color, Rect& bounds);
    void CloseLayer();
    bool FinishByItself(Layer& layer);
    Layer Record(const std::function<void()>& shape);
    void PushClip(Clip clip, Layer mask);
    Studio::Pooled& UnusedTexture(Vector2 size);
    void AddTo(Digest& digest) const;
};

void Painter::Page::Add(Way way, const Rect& bounds, size_t first, size_t count) {
    if (!IsSeen(bounds) || alphas.back() <= 0) return;
    const Clip& clip = clips[size_t(clipStack.back())];
    if (!Holds(clip.bounds, bounds) || (clip.shaped && !Holds(clip.clear, bounds))) {
        way.clip = clipStack.back();
        if (clip.shaped) way.traits |= Way::Clipped;
    }
    if (clip.mask) {
        way.clip = clipStack.back();
        way.traits |= Way::Masked;
    }
    Item item{bounds.Intersect(clip.bounds), uint32_t(first), uint32_t(count)};
    if (alphas.back() < 1) vertices.Fade(way, item, alphas.back());
    if (way == Way{} && layers.size() == 1 && vertices.boxes[first * 4].IsOpaque() &&
        Holds(Rounded(bounds), clips[0].bounds)) { // nobody sees what lies below
        layers[0].batches.clear();
        finished.clear();
        hidesOthers = true;
    }
    layers.back().Add(way, item);
}

unsigned Painter::Page::Use(Texture* texture, const Material* material) {
    if (material) {
        material->AddTo(contents);
        hasMaterials = true;
    }
    unsigned handle = texture ? texture->Handle() : 0; // which may draw it first
    if (texture) contents.Add(texture->Contents());
    return handle;
}

// The whole pixels in a large upright box that neither its edges nor its corners touch, in points from its
// centre. They are most of what a page consists of, and quick to fill.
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

// The area is what is painted, in pixels of the texture, or of a picture of one pixel if there is none. All
// of the box lies over a rectangle that may reach beyond the area.
void Painter::Page::AddBox(const Box& box, const Affine& transform, Texture* texture, Rect area,
                           Rect behind) {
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

    Way way;
    Vector2 textureSize = texture ? texture->Size() : Vector2{1, 1};
    if (area.width > 0) {
        way = {Way::WithPicture, box.material, Use(texture, box.material)};
        vertex.uvArea = UvArea(texture, area);
        const Vector2 texels = behind.Size() * (texture ? texture->Detail() : 1);
        vertex.level = LevelOf(texels / (box.rect.Size() * pixelsPerPoint));
    }
    bool hasBorder = box.border != Sides<float>{};
    // The box can't be seen yet. Its picture has been asked for all the same, so that it is there once the
    // box appears.
    if (box.color.a <= 0 && box.tint.a <= 0 && !hasBorder) return;
    int edges = Way::WithEdges | (hasBorder ? Way::WithBorder : 0);

    auto add = [&](int traits, Vector2 from, Vector2 to) { // from the box's centre
        Vector2 center = box.rect.Center(), size = to - from;
        Rect covered = Rect{center.x + from.x, center.y + from.y, size.x, size.y}.Intersect(box.rect);
        if (covered.width <= 0 || covered.height <= 0) return;
        for (Vector2 local : {from, {to.x, from.y}, to, {from.x, to.y}}) {
            vertex.local = local;
            vertex.position = transform(center + local);
            vertex.uv = (behind.Center() + local / box.rect.Size() * behind.Size()) / textureSize;
            vertices.boxes.push_back(vertex);
        }
        Add({way.traits | traits, way.material, way.texture}, transform.Bounds(covered),
            vertices.boxes.size() / 4 - 1, 1);
    };

    // Smooth edges reach half a pixel further out.
    Vector2 reach = vertex.halfSize + Vector2{1, 1} / pixelsPerPoint;
    // Taken apart, a box needs another draw call. With a plain picture only a large one gains by it.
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

// Places a glyph by where its pixels go, and lets the bounds grow around it.
void Painter::Page::AddGlyph(const GlyphAtlas::Cell& cell, const Affine& place, Rgba color, Rect& bounds) {
    Rect pixels{float(cell.left), float(cell.top), float(cell.width), float(cell.height)};
    auto right = uint16_t(cell.x + cell.width), bottom = uint16_t(cell.y + cell.height);
    vertices.glyphs.insert(vertices.glyphs.end(),
                           {{place(pixels.Position()), color, cell.x, cell.y, cell.layer},
                            {place({pixels.Right(), pixels.y}), color, right, cell.y, cell.layer},
                            {place({pixels.Right(), pixels.Bottom()}), color, right, bottom, cell.layer},
                            {place({pixels.x, pixels.Bottom()}), color, cell.x, bottom, cell.layer}});
    Rect placed = place.Bounds(pixels);
    bounds = bounds.width > 0 ? bounds.Union(placed) : placed;
}

void Painter::Page::CloseLayer() {
    Layer layer = std::move(layers.back());
    layers.pop_back();
    if (layer.opacity <= 0) return;
    if (!layer.isClipped && !layer.isUnion && (layer.opacity == 1 || layer.IsSparse())) {
        for (const Batch& batch : layer.batches)
            for (const Item& item : batch.items) {
                vertices.Fade(batch.way, item, layer.opacity);
                layers.back().Add(batch.way, item);
            }
        return;
    }
    if (!FinishByItself(layer)) return;
    clipStack.push_back(layer.isClipped ? clipStack.back() : 0);
    alphas.push_back(1); // its parts have faded
    Rect drawn{0, 0, layer.area.width, layer.area.height};
    AddBox({.rect = layer.area, .tint = Color::White().WithAlpha(layer.opacity)}, {}, layer.texture, drawn,
           drawn);
    alphas.pop_back();
    clipStack.pop_back();
    finished.push_back(std::move(layer));
}

// Gives it a texture for the whole pixels that it covers, if there are any.
bool Painter::Page::FinishByItself(Layer& layer) {
    float left = std::floor(layer.area.x - 0.5f), top = std::floor(layer.area.y - 0.5f);
    layer.area = Rect{left, top, std::ceil(layer.area.Right() + 0.5f) - left,
                      std::ceil(layer.area.Bottom() + 0.5f) - top}
                     .Intersect(clips[0].bounds);
    if (layer.area.width <= 0 || layer.area.height <= 0) return false;
    auto& pooled = UnusedTexture(layer.area.Size());
    layer.texture = pooled.texture.get();
    layer.target = {pooled.target.framebuffer, int(layer.area.width), int(layer.area.height)};
    return true;
}

Painter::Studio::Pooled& Painter::Page::UnusedTexture(Vector2 size) {
    for (auto& pooled : studio.textures) {
        Vector2 has = pooled.texture->Size();
        if (pooled.user || has.x < size.x || has.y < size.y || has.x * has.y > size.x * size.y * 4) continue;
        pooled.user = this;
        return pooled;
    }
    // A little larger, so that layers that move or grow find theirs again in the next frame.
    auto side = [](float length) { return (int(length) / 64 + 1) * 64; };
    auto made = std::make_unique<RenderTexture>(side(size.x), side(size.y));
    const Target whole = made->AsTarget();
    return studio.textures.emplace_back(std::move(made), whole, this);
}

void Painter::Page::AddTo(Digest& digest) const {
    digest.Add(contents.Value(), vertices.boxes, vertices.glyphs, vertices.triangles);
    for (const Clip& clip : clips)
        digest.Add(clip.bounds, clip.shaped, clip.toLocal, clip.halfSize, clip.pixelsPerPoint, clip.radii,
                   clip.border, clip.maskOrigin, clip.isHole);
    for (auto* all : {&finished, &layers})
        for (const Layer& layer : *all)
            for (const Batch& batch : layer.batches) {
                const Way& way = batch.way;
                digest.Add(layer.area, layer.isUnion, way.traits, way.material, way.texture, way.clip,
                           batch.items);
            }
}

void Painter::Studio::Draw(Page& recorded) {
    std::vector<Layer*> all;
    for (Layer& layer : recorded.finished) all.push_back(&layer);
    all.push_back(&recorded.layers.front());
    quads.Upload(recorded.vertices, all);
    for (const Layer& layer : recorded.finished) {
        layer.target.Fill(Color::Clear());
        quads.Draw(layer, recorded.clips, layer.target, layer.area);
    }
    quads.Draw(recorded.layers.front(), recorded.clips, recorded.target, recorded.clips[0].bounds);
}

void Painter::Studio::PutAway(std::unique_ptr<Page> done) {
    done->textures.clear();
    // A frame draws several pages, and most of them will need the same textures in the next one.
    std::erase_if(textures, [&](Pooled& pooled) {
        if (pooled.user == done.get()) {
            pooled.user = nullptr;
            pooled.unusedPages = 0;
        } else if (!pooled.user) {
            pooled.unusedPages++;
        }
        return pooled.unusedPages > 30;
    });
    spare.push_back(std::move(done));
}

Painter::Painter() : studio(std::make_unique<Studio>()) {}
Painter::~Painter() = default;

int Painter::DrawCalls() const { return studio->quads.drawCalls; }

void Painter::Begin(const Target& target, float pixelsPerPoint) {
    studio->Tidy();
    studio->waiting.push_back(std::move(page));
    if (studio->spare.empty()) studio->spare.push_back(std::make_unique<Page>(*studio));
    page = std::move(studio->spare.back());
    studio->spare.pop_back();

    page->target = target;
    page->density = pixelsPerPoint;
    page->transforms = {Affine::Scale({pixelsPerPoint, pixelsPerPoint})};
    page->clips = {{.bounds = {0, 0, float(target.width), float(target.height)}}};
    page->clipStack = {0};
    page->alphas = {1};
    page->layers.assign(1, {});
    page->finished.clear();
    page->vertices.boxes.clear();
    page->vertices.glyphs.clear();
    page->vertices.triangles.clear();
    page->contents = {};
    page->hidesOthers = false;
    page->hasMaterials = false;
}

Painter::Look Painter::End() {
    auto done = std::exchange(page, std::move(studio->waiting.back()));
    studio->waiting.pop_back();
    auto& frames = studio->frames;
    if (frames.empty() || frames.back().target != done->target) {
        studio->Draw(*done);
        studio->PutAway(std::move(done));
        return {};
    }
    Digest digest;
    done->AddTo(digest);
    Look look{.number = digest.Value(), .hidesOthers = done->hidesOthers};
    for (auto& texture : done->textures) {
        const uint64_t contents = texture->Contents();
        look.textures.emplace_back(std::move(texture), contents);
    }
    studio->Add(look);
    const bool isKnown = !done->hasMaterials;
    frames.back().pages.push_back(std::move(done));
    return isKnown ? look : Look{};
}

void Painter::Studio::Add(const Look& look) {
    Frame& frame = frames.back();
    if (look.hidesOthers) {
        frame.looks.clear();
        for (auto& hidden : std::exchange(frame.pages, {})) PutAway(std::move(hidden));
    }
    frame.looks.push_back(look.number);
}

bool Painter::Remains(const Look& look, const Target& target) {
    const auto& frames = studio->frames;
    const bool mayRemain = !frames.empty() && frames.back().mayRemain && frames.back().target == target;
    if (!mayRemain || look.number == 0) return false;
    for (const auto& [texture, contents] : look.textures) {
        texture->Handle(); // it is still on show
        if (texture->Contents() != contents) return false;
    }
    studio->Add(look);
    return true;
}

Painter::Studio::Frame Painter::Studio::Record(std::unique_ptr<Page>& open, const Target& target,
                                               bool mayRemain, const std::function<void()>& draw) {
    Tidy();
    frames.push_back({.target = target, .mayRemain = mayRemain});
    const size_t before = waiting.size();
    Guarded(draw);
    while (waiting.size() > before) { // an error has left a page unfinished
        PutAway(std::exchange(open, std::move(waiting.back())));
        waiting.pop_back();
    }
    Frame frame = std::move(frames.back());
    frames.pop_back();
    return frame;
}

uint64_t Painter::Studio::Frame::Number(Color ground) const {
    Digest digest;
    digest.Add(target, ground);
    digest.Add(looks);
    return digest.Value();
}

bool Painter::IsAtRest(const Target& target, Color ground, uint64_t last, const std::function<void()>& draw) {
    Studio::Frame frame = studio->Record(page, target, true, draw);
    for (auto& recorded : frame.pages) studio->PutAway(std::move(recorded));
    return frame.Number(ground) == last;
}

bool Painter::Repaint(const Target& target, Color ground, uint64_t& last, const std::function<void()>& draw) {
    Studio::Frame frame = studio->Record(page, target, false, draw);
    const uint64_t number = frame.Number(ground);
    const bool isNew = std::exchange(last, number) != number;
    if (isNew) target.Fill(ground);
    for (auto& recorded : frame.pages) {
        if (isNew) studio->Draw(*recorded);
        studio->PutAway(std::move(recorded));
    }
    return isNew;
}

void Painter::Draw(const Box& box) {
    const Affine& transform = page->transforms.back();
    const Rect room = WithoutBorder(box.rect, box.border); // for the picture
    Texture* texture = box.picture ? box.picture->texture.get() : nullptr;
    if (texture && page->IsSeen(transform.Bounds(box.rect))) page->textures.push_back(box.picture->texture);
    bool isPainted = (texture || box.material) && room.width > 0 && room.height > 0;
    bool hasGround = box.color.a > 0 || box.border != Sides<float>{};
    if (!isPainted) {
        if (hasGround) page->AddBox(box, transform);
        return;
    }
    Rect area = texture ? box.picture->area : Rect{0, 0, 1, 1};
    Vector2 scale = room.Size() / area.Size();
    if (box.fit == PictureFit::Cover) scale.x = scale.y = std::max(scale.x, scale.y);
    const Vector2 contained = area.Size() * std::min(scale.x, scale.y), gap = room.Size() - contained;
    // A gap that is thinner than a pixel comes from rounding.
    if (box.fit == PictureFit::Contain && texture && std::max(gap.x, gap.y) >= PixelSize()) {
        if (hasGround) page->AddBox(box, transform);
        const Vector2 corner = room.Center() - contained / 2;
        const Box inner{.rect = {corner.x, corner.y, contained.x, contained.y},
                        .tint = box.tint,
                        .material = box.material};
        const bool isRound = Largest(box.radii) > 0;
        if (isRound) PushClip(box.rect, box.radii, box.border);
        page->AddBox(inner, transform, texture, area, area);
        if (isRound) PopClip();
        return;
    }
    Vector2 corner = area.Center() - (room.Center() - box.rect.Position()) / scale;
    Vector2 size = box.rect.Size() / scale;
    page->AddBox(box, transform, texture, area, {corner.x, corner.y, size.x, size.y});
}

void Painter::Draw(const Mesh& mesh, const Sprite& picture, const Material* material) {
    if (mesh.triangles.empty()) return;
    const Affine& transform = page->transforms.back();
    Vector2 first = transform(mesh.vertices[mesh.triangles[0]].position), last = first;
    TriangleVertex corner{.uvArea = UvArea(picture.texture.get(), picture.area)};
    auto& corners = page->vertices.triangles;
    const size_t before = corners.size();
    for (uint32_t index : mesh.triangles) {
        const Mesh::Vertex& vertex = mesh.vertices[index];
        corner.position = transform(vertex.position);
        corner.uv = vertex.uv;
        corner.color = vertex.color;
        corners.push_back(corner);
        first = {std::min(first.x, corner.position.x), std::min(first.y, corner.position.y)};
        last = {std::max(last.x, corner.position.x), std::max(last.y, corner.position.y)};
    }
    Way way{Way::Triangles, material, page->Use(picture.texture.get(), material)};
    if (picture || material) way.traits |= Way::WithPicture;
    Vector2 size = last - first;
    page->Add(way, {first.x, first.y, size.x, size.y}, before / 3, mesh.triangles.size() / 3);
}

void Painter::Draw(TextLayout& text, Vector2 position, Color color, const TextOutline& outline) {
    const Affine transform = page->transforms.back() * Affine::Move(position);
    float size = text.style.size, scale = std::sqrt(std::abs(transform.Determinant()));
    Rect around = Inset({0, 0, text.lines.empty() ? 0 : text.lines.back().box.Right(), text.Size().y}, -size);
    if (size * scale < 0.5f || !page->IsSeen(transform.Bounds(around))) return;

    text.Quads();
    std::vector<Color> colors;
    for (const auto& look : text.looks)
        colors.push_back(look.color ? look.color->WithAlpha(look.color->a * color.a) : color);
    for (const auto& line : text.underlines) {
        // Borders are as thick in one place as in another.
        Color ink = colors[line.look];
        Box box{.rect = {line.box.x + position.x, line.box.y + position.y, line.box.width, line.box.height},
                .border = {0, line.box.height, 0, 0},
                .borderColor = {ink, ink, ink, ink}};
        Snap(box);
        Draw(box);
    }

    if (outline.width > 0) {
        std::vector<Color> behind(colors.size(), outline.color.WithAlpha(outline.color.a * color.a));
        page->AddLetters(text, transform, behind, outline.width / size);
    }
    page->AddLetters(text, transform, colors);
}

// Text at rest is drawn pixel by pixel. What grows, shrinks or turns is made of a few sizes of larger glyphs,
// which are drawn between the pixels.
void Painter::Page::AddLetters(const TextLayout& text, const Affine& transform,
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
        if (atRest) {
            Vector2 pen = transform(quad[0] - ink.Position() * size);
            float left = std::floor(pen.x * 4 + 0.5f) / 4, whole = std::floor(left);
            glyph.quarter = int((left - whole) * 4);
            AddGlyph(studio.quads.atlas.Get(glyph), Affine::Move({whole, std::round(pen.y)}),
                     colors[letter.look], bounds);
        } else {
            Affine place{(quad[1] - quad[0]) / (ink.width * pixelSize),
                         (quad[3] - quad[0]) / (ink.height * pixelSize), quad[0]};
            place = place * Affine::Move(-ink.Position() * pixelSize);
            AddGlyph(studio.quads.atlas.Get(glyph), transform * place, colors[letter.look], bounds);
        }
    }
    size_t count = vertices.glyphs.size() / 4 - firstQuad;
    if (count > 0) Add({Way::Glyphs}, bounds, firstQuad, count);
}

float Painter::PixelSize() const { return 1 / std::sqrt(std::abs(page->transforms.back().Determinant())); }

void Painter::Snap(Box& box) const {
    const Affine& transform = page->transforms.back();
    Vector2 scale{transform.right.x, transform.down.y};
    if (scale.x <= 0 || scale.y <= 0 || transform.right.y != 0 || transform.down.x != 0) return;

    // Whatever is thinner than a pixel would vanish.
    auto whole = [](float& length, float factor) {
        if (length > 0) length = std::max(std::round(length * factor), 1.f) / factor;
    };
    Rect pixels = Rounded(transform.Bounds(box.rect));
    Vector2 corner = (pixels.Position() - transform.origin) / scale;
    if (pixels.width > 0) box.rect.width = pixels.width / scale.x;
    if (pixels.height > 0) box.rect.height = pixels.height / scale.y;
    box.rect.x = corner.x;
    box.rect.y = corner.y;
    for (float* side : {&box.rect.width, &box.border.left, &box.border.right}) whole(*side, scale.x);
    for (float* side : {&box.rect.height, &box.border.top, &box.border.bottom}) whole(*side, scale.y);
}

void Painter::PushTransform(const Affine& transform) {
    page->transforms.push_back(page->transforms.back() * transform);
}

void Painter::PopTransform() { page->transforms.pop_back(); }

void Painter::PushClip(const Rect& box, const Corners& radii, const Sides<float>& border) {
    const Affine& transform = page->transforms.back();
    const Clip& outer = page->clips[size_t(page->clipStack.back())];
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
        // One shape is cut at a time. Where two meet, what lies in the inner one is cut by the outer as a
        // whole.
        if (outer.shaped && !Holds(outer.clear, clip.bounds)) {
            page->layers.push_back({.isClipped = true});
            clip.hasLayer = true;
            clip.mask = nullptr;
        }
    }
    page->clips.push_back(clip);
    page->clipStack.push_back(int(page->clips.size()) - 1);
}

void Painter::PopClip() {
    bool hasLayer = page->clips[size_t(page->clipStack.back())].hasLayer;
    page->clipStack.pop_back();
    if (hasLayer) page->CloseLayer();
}

// A layer with what the shape draws, or with nothing.
Layer Painter::Page::Record(const std::function<void()>& shape) {
    layers.emplace_back();
    alphas.push_back(1);
    shape();
    alphas.pop_back();
    Layer layer = std::move(layers.back());
    layers.pop_back();
    FinishByItself(layer);
    return layer;
}

void Painter::Page::PushClip(Clip clip, Layer mask) {
    clip.mask = mask.texture;
    clip.maskOrigin = mask.area.Position();
    if (mask.texture) finished.push_back(std::move(mask));
    clips.push_back(clip);
    clipStack.push_back(int(clips.size()) - 1);
}

// The shape is drawn under the clips before, so it holds them too.
void Painter::PushMask(const std::function<void()>& shape) {
    Layer mask = page->Record(shape);
    const Rect bounds = mask.texture ? mask.area : Rect{};
    page->PushClip({.bounds = bounds}, std::move(mask));
}

void Painter::PushHole(const std::function<void()>& shape) {
    Layer mask = page->Record(shape);
    const Clip& outer = page->clips[size_t(page->clipStack.back())];
    const bool hasLayer = outer.shaped || outer.mask; // which cuts all of it once more
    if (hasLayer) page->layers.push_back({.isClipped = true});
    page->PushClip({.bounds = outer.bounds, .hasLayer = hasLayer, .isHole = true}, std::move(mask));
}

void Painter::PushOpacity(float opacity) {
    page->layers.push_back({.opacity = std::clamp(opacity, 0.f, 1.f) * page->alphas.back()});
    page->alphas.push_back(1);
}

void Painter::PopOpacity() {
    page->alphas.pop_back();
    page->CloseLayer();
}

void Painter::PushAlpha(float alpha) {
    page->alphas.push_back(page->alphas.back() * std::clamp(alpha, 0.f, 1.f));
}

void Painter::PopAlpha() { page->alphas.pop_back(); }

void Painter::PushUnion() { page->layers.push_back({.isUnion = true}); }

void Painter::PopUnion() { page->CloseLayer(); }

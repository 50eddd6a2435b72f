#include "engine/draw/Painter.h"
#include "engine/draw/Font.h"
#include "engine/draw/GlyphAtlas.h"
#include "engine/draw/Material.h"
#include "engine/draw/Program.h"
#include "engine/draw/Shaders.h"
#include "engine/draw/TextLayout.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL_video.h>
#include <algorithm>
#include <array>
#include <cstddef>
#include <fmt/format.h>
#include <map>

namespace {

struct Rgba {
    uint8_t r = 0, g = 0, b = 0, a = 0;

    Rgba() = default;
    Rgba(Color c) : r(Byte(c.r)), g(Byte(c.g)), b(Byte(c.b)), a(Byte(c.a)) {}
    static uint8_t Byte(float part) { return uint8_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); }
};

struct BoxVertex {
    Vector2 position, local, halfSize, pixelsPerPoint;
    Corners radii;
    float opacity = 1;
    Vector2 uv;
    Sides<float> uvArea;
    Sides<float> border;
    Sides<Rgba> borderColor;
    Rgba color, tint;
};

struct GlyphVertex {
    Vector2 position;
    Rgba color;
    uint16_t x, y, layer, unused = 0;
};

// How a quad is drawn. Quads that are drawn alike can share a draw call.
struct Way {
    enum Trait : uint8_t { Glyphs = 1, WithPicture = 2, WithEdges = 4, WithBorder = 8, Clipped = 16 };

    int traits = 0;
    unsigned texture = 0;
    const Material* material = nullptr;
    int clip = 0;
    bool operator==(const Way&) const = default;
};

struct Item {
    Rect bounds;
    uint32_t firstQuad, quads;
};

struct Batch {
    Way way;
    Rect bounds;
    std::vector<Item> items;
};

struct Clip {
    Rect bounds;           // whole pixels
    bool hasLayer = false; // for what lies inside
    bool shaped = false;   // round or turned
    Rect clear = {};       // where a shape takes nothing away
    Affine toLocal = {};
    Vector2 halfSize = {}, pixelsPerPoint = {};
    Corners radii = {};
};

std::unique_ptr<Program> MakeProgram(int traits, std::string_view paint) {
    std::string defines;
    if (traits & Way::WithPicture) defines += "#define PICTURE\n";
    if (traits & Way::WithEdges) defines += "#define EDGES\n";
    if (traits & Way::WithBorder) defines += "#define BORDER\n";
    if (traits & Way::Clipped) defines += "#define CLIPPED\n";

    bool glyphs = traits & Way::Glyphs;
    std::string vertex =
        fmt::format("{}{}", Shaders::Place, glyphs ? Shaders::GlyphVertex : Shaders::BoxVertex);
    if (glyphs)
        return std::make_unique<Program>(vertex, fmt::format("{}{}", Shaders::Cover, Shaders::GlyphFragment),
                                         defines);
    if (paint.empty()) paint = Shaders::Paint;
    if (!(traits & Way::WithPicture)) paint = "";
    return std::make_unique<Program>(
        vertex, fmt::format("{}{}{}{}", Shaders::Cover, Shaders::BoxParts, paint, Shaders::BoxFragment),
        defines);
}

Rect Union(const Rect& a, const Rect& b) {
    if (a.width <= 0) return b;
    float left = std::min(a.x, b.x), top = std::min(a.y, b.y);
    return {left, top, std::max(a.Right(), b.Right()) - left, std::max(a.Bottom(), b.Bottom()) - top};
}

Rect Inset(const Rect& r, float by) { return {r.x + by, r.y + by, r.width - 2 * by, r.height - 2 * by}; }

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

float Largest(const Corners& r) { return std::max({r.topLeft, r.topRight, r.bottomRight, r.bottomLeft}); }

} // namespace

// A page, or a part of one that is drawn by itself first, to fade as a whole or be clipped once more.
struct Layer {
    float opacity = 1;
    bool isClipped = false; // as a whole, once more than its parts
    std::vector<Batch> batches = {};
    Rect area = {}; // that is drawn on
    RenderTexture* texture = nullptr;

    void Add(const Way& way, const Item& item) {
        area = Union(area, item.bounds);
        // It may go into an earlier draw call if nothing that came since lies below it.
        for (auto batch = batches.rbegin(); batch != batches.rend(); ++batch) {
            if (batch->way == way) {
                batch->bounds = Union(batch->bounds, item.bounds);
                batch->items.push_back(item);
                return;
            }
            auto overlaps = [&](const Item& other) { return other.bounds.Overlaps(item.bounds); };
            if (batch->bounds.Overlaps(item.bounds) && std::ranges::any_of(batch->items, overlaps)) break;
        }
        batches.push_back({way, item.bounds, {item}});
    }

    // Whether each thing lies by itself, so that it can fade by itself too.
    bool IsSparse() const {
        std::vector<Rect> seen;
        for (const Batch& batch : batches)
            for (const Item& item : batch.items) {
                if (seen.size() > 16) return false;
                if (std::ranges::any_of(seen, [&](const Rect& r) { return r.Overlaps(item.bounds); }))
                    return false;
                seen.push_back(item.bounds);
            }
        return true;
    }
};

struct Painter::Work {
    Target target;
    float density = 1;
    std::vector<Affine> transforms;
    std::vector<Clip> clips; // all of the page; the first is the whole target
    std::vector<int> clipStack;
    std::vector<Layer> layers;   // open, each within the one before
    std::vector<Layer> finished; // in an order in which they can be drawn

    std::vector<BoxVertex> boxes; // four for each quad, as of glyphs
    std::vector<GlyphVertex> glyphs;
    GlyphAtlas atlas;

    struct Pooled {
        std::unique_ptr<RenderTexture> texture;
        bool used = false;
    };
    std::vector<Pooled> textures; // for layers
    std::map<std::pair<int, std::string>, std::unique_ptr<Program>>
        programs; // by traits and the material's shader
    GLuint boxArrays = 0, glyphArrays = 0, boxBuffer = 0, glyphBuffer = 0, indexBuffer = 0;

    Work();
    ~Work();
    void Add(Way way, const Rect& bounds, size_t firstQuad, size_t quads);
    void AddBox(const Box& box, const Affine& transform, Texture* texture = nullptr, Rect area = {});
    void CloseLayer();
    void Fade(const Batch& batch, const Item& item, float opacity);
    RenderTexture& UnusedTexture(Vector2 size);
    void Upload();
    const Program& Use(const Way& way);
    void Paint(const Layer& layer, const Target& into, const Rect& area, size_t& firstIndex);
};

Painter::Work::Work() {
    glGenVertexArrays(1, &boxArrays);
    glGenVertexArrays(1, &glyphArrays);
    glGenBuffers(1, &boxBuffer);
    glGenBuffers(1, &glyphBuffer);
    glGenBuffers(1, &indexBuffer);

    GLuint location = 0;
    auto attribute = [&](int count, GLenum type, size_t stride, size_t offset) {
        glEnableVertexAttribArray(location);
        glVertexAttribPointer(location++, count, type, type == GL_UNSIGNED_BYTE, GLsizei(stride),
                              reinterpret_cast<const void*>(offset));
    };
    glBindVertexArray(boxArrays);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    glBindBuffer(GL_ARRAY_BUFFER, boxBuffer);
    struct Attribute {
        int count;
        size_t offset;
        GLenum type = GL_FLOAT;
    };
    for (auto [count, offset, type] : std::initializer_list<Attribute>{
             {2, offsetof(BoxVertex, position)},
             {2, offsetof(BoxVertex, local)},
             {4, offsetof(BoxVertex, halfSize)},
             {4, offsetof(BoxVertex, radii)},
             {4, offsetof(BoxVertex, color), GL_UNSIGNED_BYTE},
             {1, offsetof(BoxVertex, opacity)},
             {2, offsetof(BoxVertex, uv)},
             {4, offsetof(BoxVertex, uvArea)},
             {4, offsetof(BoxVertex, tint), GL_UNSIGNED_BYTE},
             {4, offsetof(BoxVertex, border)},
             {4, offsetof(BoxVertex, borderColor.left), GL_UNSIGNED_BYTE},
             {4, offsetof(BoxVertex, borderColor.top), GL_UNSIGNED_BYTE},
             {4, offsetof(BoxVertex, borderColor.right), GL_UNSIGNED_BYTE},
             {4, offsetof(BoxVertex, borderColor.bottom), GL_UNSIGNED_BYTE},
         })
        attribute(count, type, sizeof(BoxVertex), offset);

    glBindVertexArray(glyphArrays);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    glBindBuffer(GL_ARRAY_BUFFER, glyphBuffer);
    location = 0;
    attribute(2, GL_FLOAT, sizeof(GlyphVertex), offsetof(GlyphVertex, position));
    attribute(3, GL_UNSIGNED_SHORT, sizeof(GlyphVertex), offsetof(GlyphVertex, x));
    attribute(4, GL_UNSIGNED_BYTE, sizeof(GlyphVertex), offsetof(GlyphVertex, color));
    glBindVertexArray(0);
}

Painter::Work::~Work() {
    if (!SDL_GL_GetCurrentContext()) return;
    for (GLuint* arrays : {&boxArrays, &glyphArrays}) glDeleteVertexArrays(1, arrays);
    for (GLuint* buffer : {&boxBuffer, &glyphBuffer, &indexBuffer}) glDeleteBuffers(1, buffer);
}

void Painter::Work::Add(Way way, const Rect& bounds, size_t firstQuad, size_t quads) {
    const Clip& clip = clips[size_t(clipStack.back())];
    if (!bounds.Overlaps(clip.bounds)) return;
    if (!Holds(clip.bounds, bounds) || (clip.shaped && !Holds(clip.clear, bounds))) {
        way.clip = clipStack.back();
        if (clip.shaped) way.traits |= Way::Clipped;
    }
    layers.back().Add(way, {bounds.Intersect(clip.bounds), uint32_t(firstQuad), uint32_t(quads)});
}

// The whole pixels in a large upright box that neither its edges nor its corners touch. They are most of what
// a page consists of, and quick to fill.
bool FindInside(const Box& box, const BoxVertex& vertex, const Affine& transform, Vector2& from,
                Vector2& to) {
    if (transform.right.x <= 0 || transform.down.y <= 0 || transform.right.y != 0 || transform.down.x != 0)
        return false;
    Vector2 scale = vertex.pixelsPerPoint, center = transform(box.rect.Center());
    float corner = Largest(vertex.radii) * 0.3f;
    Vector2 left = -vertex.halfSize + Vector2{box.border.left + corner, box.border.top + corner};
    Vector2 right = vertex.halfSize - Vector2{box.border.right + corner, box.border.bottom + corner};
    Vector2 first = center + left * scale, last = center + right * scale;
    first = {std::ceil(first.x), std::ceil(first.y)};
    last = {std::floor(last.x), std::floor(last.y)};
    if (last.x <= first.x || (last.x - first.x) * (last.y - first.y) < 1500) return false;
    from = (first - center) / scale;
    to = (last - center) / scale;
    return true;
}

// The area is what is painted, in pixels of the texture, or of a picture of one pixel if there is none.
void Painter::Work::AddBox(const Box& box, const Affine& transform, Texture* texture, Rect area) {
    Vector2 pixelsPerPoint{transform.right.Length(), transform.down.Length()};
    if (box.rect.width <= 0 || box.rect.height <= 0 || pixelsPerPoint.x <= 0 || pixelsPerPoint.y <= 0) return;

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
        way = {Way::WithPicture, texture ? texture->Handle() : 0, box.material};
        float half = texture ? 0.5f : 0; // a pixel: what lies beside the area must not shine in
        vertex.uvArea = {(area.x + half) / textureSize.x, (area.y + half) / textureSize.y,
                         (area.Right() - half) / textureSize.x, (area.Bottom() - half) / textureSize.y};
    }
    bool hasBorder = box.border != Sides<float>{};
    int edges = Way::WithEdges | (hasBorder ? Way::WithBorder : 0);

    auto add = [&](int traits, Vector2 from, Vector2 to) { // from the box's centre
        Vector2 center = box.rect.Center(), size = to - from;
        Rect covered = Rect{center.x + from.x, center.y + from.y, size.x, size.y}.Intersect(box.rect);
        if (covered.width <= 0 || covered.height <= 0) return;
        for (Vector2 local : {from, {to.x, from.y}, to, {from.x, to.y}}) {
            vertex.local = local;
            vertex.position = transform(center + local);
            vertex.uv = (area.Center() + local / box.rect.Size() * area.Size()) / textureSize;
            boxes.push_back(vertex);
        }
        Add({way.traits | traits, way.texture, way.material}, transform.Bounds(covered), boxes.size() / 4 - 1,
            1);
    };

    // Smooth edges reach half a pixel further out.
    Vector2 reach = vertex.halfSize + Vector2{1, 1} / pixelsPerPoint;
    Vector2 inFrom, inTo;
    if (!FindInside(box, vertex, transform, inFrom, inTo)) return add(edges, -reach, reach);
    add(0, inFrom, inTo);
    add(edges, -reach, {reach.x, inFrom.y});
    add(edges, {-reach.x, inFrom.y}, {inFrom.x, inTo.y});
    add(edges, {inTo.x, inFrom.y}, {reach.x, inTo.y});
    add(edges, {-reach.x, inTo.y}, reach);
}

void Painter::Work::CloseLayer() {
    Layer layer = std::move(layers.back());
    layers.pop_back();
    if (layer.opacity <= 0) return;
    if (!layer.isClipped && (layer.opacity == 1 || layer.IsSparse())) {
        for (const Batch& batch : layer.batches)
            for (const Item& item : batch.items) {
                Fade(batch, item, layer.opacity);
                layers.back().Add(batch.way, item);
            }
        return;
    }
    float left = std::floor(layer.area.x - 0.5f), top = std::floor(layer.area.y - 0.5f);
    layer.area = Rect{left, top, std::ceil(layer.area.Right() + 0.5f) - left,
                      std::ceil(layer.area.Bottom() + 0.5f) - top}
                     .Intersect(clips[0].bounds);
    if (layer.area.width <= 0 || layer.area.height <= 0) return;
    layer.texture = &UnusedTexture(layer.area.Size());
    clipStack.push_back(layer.isClipped ? clipStack.back() : 0);
    AddBox({.rect = layer.area, .tint = Color::White().WithAlpha(layer.opacity)}, {}, layer.texture,
           {0, 0, layer.area.width, layer.area.height});
    clipStack.pop_back();
    finished.push_back(std::move(layer));
}

void Painter::Work::Fade(const Batch& batch, const Item& item, float opacity) {
    for (uint32_t vertex = item.firstQuad * 4; vertex < (item.firstQuad + item.quads) * 4; vertex++) {
        if (batch.way.traits & Way::Glyphs)
            glyphs[vertex].color.a = Rgba::Byte(float(glyphs[vertex].color.a) / 255 * opacity);
        else
            boxes[vertex].opacity *= opacity;
    }
}

RenderTexture& Painter::Work::UnusedTexture(Vector2 size) {
    for (Pooled& pooled : textures) {
        Vector2 has = pooled.texture->Size();
        if (pooled.used || has.x < size.x || has.y < size.y || has.x * has.y > size.x * size.y * 4) continue;
        pooled.used = true;
        return *pooled.texture;
    }
    // A little larger, so that layers that move or grow find theirs again in the next frame.
    auto side = [](float length) { return (int(length) / 64 + 1) * 64; };
    textures.push_back({std::make_unique<RenderTexture>(side(size.x), side(size.y)), true});
    return *textures.back().texture;
}

Painter::Painter() : work(std::make_unique<Work>()) {}
Painter::~Painter() = default;

void Painter::Begin(const Target& target, float pixelsPerPoint) {
    Rect whole{0, 0, float(target.width), float(target.height)};
    work->target = target;
    work->density = pixelsPerPoint;
    work->transforms = {Affine::Scale({pixelsPerPoint, pixelsPerPoint})};
    work->clips = {{.bounds = whole}};
    work->clipStack = {0};
    work->layers.assign(1, {});
    work->finished.clear();
    work->boxes.clear();
    work->glyphs.clear();
    work->atlas.Trim();
}

void Painter::Draw(const Box& box) {
    const Affine& transform = work->transforms.back();
    Texture* texture = box.picture ? box.picture->texture.get() : nullptr;
    bool isPainted = texture || box.material, hasGround = box.color.a > 0 || box.border != Sides<float>{};
    Rect area = texture ? box.picture->area : Rect{0, 0, 1, 1};

    if (texture && box.fit == PictureFit::Contain) {
        if (hasGround) work->AddBox(box, transform);
        const auto& border = box.border;
        Vector2 room = box.rect.Size() - Vector2{border.left + border.right, border.top + border.bottom};
        Vector2 size = area.Size() * std::min(room.x / area.width, room.y / area.height);
        Vector2 corner = box.rect.Position() + Vector2{border.left, border.top} + (room - size) / 2;
        Box inner{.rect = {corner.x, corner.y, size.x, size.y}, .tint = box.tint, .material = box.material};
        return work->AddBox(inner, transform, texture, area);
    }
    if (texture && box.fit == PictureFit::Cover) {
        Vector2 seen = box.rect.Size() * std::min(area.width / box.rect.width, area.height / box.rect.height);
        Vector2 corner = area.Center() - seen / 2;
        area = {corner.x, corner.y, seen.x, seen.y};
    }
    if (isPainted)
        work->AddBox(box, transform, texture, area);
    else if (hasGround)
        work->AddBox(box, transform);
}

void Painter::Draw(TextLayout& text, Vector2 position, Color color) {
    auto colorOf = [&](uint16_t look) {
        const auto& own = text.looks[look].color;
        return own ? own->WithAlpha(own->a * color.a) : color;
    };
    text.Quads();
    for (const auto& line : text.underlines) {
        // Borders are as thick in one place as in another.
        Color ink = colorOf(line.look);
        Box box{.rect = {line.box.x + position.x, line.box.y + position.y, line.box.width, line.box.height},
                .border = {0, line.box.height, 0, 0},
                .borderColor = {ink, ink, ink, ink}};
        Snap(box);
        Draw(box);
    }

    float size = text.style.size;
    Affine transform = work->transforms.back() * Affine::Move(position);
    float scale = std::sqrt(std::abs(transform.Determinant()));
    if (size * scale < 0.5f) return;
    // Text at rest is drawn pixel by pixel. What moves in other ways than along is made of larger glyphs, of
    // few sizes, which are drawn between the pixels.
    bool atRest = transform.right == Vector2{work->density, 0} &&
                  transform.down == Vector2{0, work->density} && size * scale <= GlyphAtlas::LargestSize;
    float pixelSize = size * scale;
    if (!atRest)
        pixelSize = std::min(std::exp2(std::ceil(std::log2(pixelSize) * 4) / 4), GlyphAtlas::LargestSize);

    size_t firstQuad = work->glyphs.size() / 4;
    Vector2 least{INFINITY, INFINITY}, most = -least;
    for (size_t i = 0; i < text.letters.size(); i++) {
        const auto& letter = text.letters[i];
        if (letter.glyph == letter.Blank) continue;
        const TextLayout::Quad& quad = text.quads[i];
        bool bold = text.looks[letter.look].bold;
        const Rect& ink = Font::Get(bold).Ink(letter.glyph);

        std::array<Vector2, 4> corners;
        const GlyphAtlas::Cell* cell;
        if (atRest) {
            Vector2 pen = transform(quad[0] - ink.Position() * size);
            float left = std::floor(pen.x * 4 + 0.5f) / 4, whole = std::floor(left);
            cell = &work->atlas.Get(bold, letter.glyph, pixelSize, int((left - whole) * 4));
            Vector2 from{whole + float(cell->left), std::round(pen.y) + float(cell->top)};
            Vector2 to = from + Vector2{float(cell->width), float(cell->height)};
            corners = {from, {to.x, from.y}, to, {from.x, to.y}};
        } else {
            cell = &work->atlas.Get(bold, letter.glyph, pixelSize);
            // The quad holds the ink alone, the cell a little more.
            Vector2 across = (quad[1] - quad[0]) / (ink.width * pixelSize);
            Vector2 down = (quad[3] - quad[0]) / (ink.height * pixelSize);
            auto corner = [&](int x, int y) {
                Vector2 fromInk = Vector2{float(x), float(y)} - ink.Position() * pixelSize;
                return transform(quad[0] + across * fromInk.x + down * fromInk.y);
            };
            int right = cell->left + cell->width, bottom = cell->top + cell->height;
            corners = {corner(cell->left, cell->top), corner(right, cell->top), corner(right, bottom),
                       corner(cell->left, bottom)};
        }

        auto right = uint16_t(cell->x + cell->width), bottom = uint16_t(cell->y + cell->height);
        Rgba rgba = colorOf(letter.look);
        work->glyphs.insert(work->glyphs.end(), {{corners[0], rgba, cell->x, cell->y, cell->layer},
                                                 {corners[1], rgba, right, cell->y, cell->layer},
                                                 {corners[2], rgba, right, bottom, cell->layer},
                                                 {corners[3], rgba, cell->x, bottom, cell->layer}});
        for (Vector2 c : corners) {
            least = {std::min(least.x, c.x), std::min(least.y, c.y)};
            most = {std::max(most.x, c.x), std::max(most.y, c.y)};
        }
    }
    size_t quads = work->glyphs.size() / 4 - firstQuad;
    if (quads > 0)
        work->Add({Way::Glyphs}, {least.x, least.y, most.x - least.x, most.y - least.y}, firstQuad, quads);
}

void Painter::Snap(Box& box) const {
    const Affine& transform = work->transforms.back();
    Vector2 scale{transform.right.x, transform.down.y};
    if (scale.x <= 0 || scale.y <= 0 || transform.right.y != 0 || transform.down.x != 0) return;

    // What is there at all does not vanish.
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
    work->transforms.push_back(work->transforms.back() * transform);
}

void Painter::PopTransform() { work->transforms.pop_back(); }

void Painter::PushClip(const Rect& rect, const Corners& radii) {
    const Affine& transform = work->transforms.back();
    const Clip& outer = work->clips[size_t(work->clipStack.back())];
    Clip clip = outer;
    clip.hasLayer = false;
    Rect bounds = transform.Bounds(rect);
    clip.bounds = Rounded(bounds).Intersect(outer.bounds);
    bool upright = transform.right.y == 0 && transform.down.x == 0;
    if (!upright || Largest(radii) > 0) {
        clip.shaped = true;
        clip.toLocal = Affine::Move(-rect.Center()) * transform.Inverse();
        clip.halfSize = rect.Size() / 2;
        clip.pixelsPerPoint = {transform.right.Length(), transform.down.Length()};
        clip.radii = Fitted(radii, rect.Size());
        float taken = Largest(clip.radii) * std::max(clip.pixelsPerPoint.x, clip.pixelsPerPoint.y) * 0.3f;
        clip.clear = upright ? Inset(bounds, taken) : Rect{};
        // One shape is cut at a time. Where two meet, what lies in the inner one is cut by the outer as a
        // whole.
        if (outer.shaped && !Holds(outer.clear, clip.bounds)) {
            work->layers.push_back({.isClipped = true});
            clip.hasLayer = true;
        }
    }
    work->clips.push_back(clip);
    work->clipStack.push_back(int(work->clips.size()) - 1);
}

void Painter::PopClip() {
    bool hasLayer = work->clips[size_t(work->clipStack.back())].hasLayer;
    work->clipStack.pop_back();
    if (hasLayer) work->CloseLayer();
}

void Painter::PushOpacity(float opacity) {
    work->layers.push_back({.opacity = std::clamp(opacity, 0.f, 1.f)});
}

void Painter::PopOpacity() { work->CloseLayer(); }

void Painter::End() {
    work->Upload();
    size_t firstIndex = 0;
    for (const Layer& layer : work->finished) {
        layer.texture->AsTarget().Fill(Color::Clear());
        work->Paint(layer, layer.texture->AsTarget(), layer.area, firstIndex);
    }
    work->Paint(work->layers.front(), work->target, work->clips[0].bounds, firstIndex);
    std::erase_if(work->textures, [](const auto& pooled) { return !pooled.used; });
    for (auto& pooled : work->textures) pooled.used = false;
}

void Painter::Work::Upload() {
    std::vector<uint32_t> indices;
    auto add = [&](const Layer& layer) {
        for (const Batch& batch : layer.batches)
            for (const Item& item : batch.items)
                for (uint32_t i = item.firstQuad * 4; i < (item.firstQuad + item.quads) * 4; i += 4)
                    indices.insert(indices.end(), {i, i + 1, i + 2, i, i + 2, i + 3});
    };
    for (const Layer& layer : finished) add(layer);
    add(layers.front());

    glBindVertexArray(0);
    auto upload = [](GLenum kind, GLuint buffer, const auto& data) {
        glBindBuffer(kind, buffer);
        glBufferData(kind, GLsizeiptr(data.size() * sizeof(data[0])), data.data(), GL_STREAM_DRAW);
    };
    upload(GL_ARRAY_BUFFER, boxBuffer, boxes);
    upload(GL_ARRAY_BUFFER, glyphBuffer, glyphs);
    upload(GL_ELEMENT_ARRAY_BUFFER, indexBuffer, indices);
}

const Program& Painter::Work::Use(const Way& way) {
    std::string shader = way.material ? way.material->shader : "";
    auto& made = programs[{way.traits, shader}];
    if (!made) made = MakeProgram(way.traits, shader);
    const Program& program = *made;
    program.Use();
    if (!way.material) return program;

    int textureUnit = 0; // the first is the picture's
    for (const auto& [name, value] : way.material->parameters) {
        int uniform = program.Uniform(name.c_str());
        if (auto number = std::get_if<float>(&value)) {
            glUniform1f(uniform, *number);
        } else if (auto vector = std::get_if<Vector4>(&value)) {
            glUniform4f(uniform, vector->x, vector->y, vector->z, vector->w);
        } else if (const auto& texture = std::get<std::shared_ptr<Texture>>(value)) {
            unsigned handle = texture->Handle();
            glActiveTexture(GLenum(GL_TEXTURE0 + ++textureUnit));
            glBindTexture(GL_TEXTURE_2D, handle);
            glUniform1i(uniform, textureUnit);
        }
    }
    glActiveTexture(GL_TEXTURE0);
    return program;
}

// Draws what lies in the area over all of the target.
void Painter::Work::Paint(const Layer& layer, const Target& into, const Rect& area, size_t& firstIndex) {
    glBindFramebuffer(GL_FRAMEBUFFER, into.framebuffer);
    glViewport(0, 0, int(area.width), int(area.height));
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    // The window counts its rows from the bottom, textures from the top.
    float upwards = into.framebuffer ? 1 : -1;

    for (const Batch& batch : layer.batches) {
        const Way& way = batch.way;
        const Program& program = Use(way);
        glUniform4f(program.Uniform("view"), 2 / area.width, 2 / area.height * upwards,
                    -2 * area.x / area.width - 1, (-2 * area.y / area.height - 1) * upwards);
        glBindVertexArray(way.traits & Way::Glyphs ? glyphArrays : boxArrays);
        if (way.traits & Way::Glyphs)
            glBindTexture(GL_TEXTURE_2D_ARRAY, atlas.Handle());
        else
            glBindTexture(GL_TEXTURE_2D, way.texture);

        const Clip& clip = clips[size_t(way.clip)];
        if (way.clip == 0) {
            glDisable(GL_SCISSOR_TEST);
        } else {
            Rect r = clip.bounds;
            glEnable(GL_SCISSOR_TEST);
            glScissor(int(r.x - area.x), int(upwards > 0 ? r.y - area.y : area.Bottom() - r.Bottom()),
                      int(r.width), int(r.height));
        }
        if (way.traits & Way::Clipped) {
            const Affine& frame = clip.toLocal;
            const float matrix[] = {frame.right.x,  frame.right.y,  0, frame.down.x, frame.down.y, 0,
                                    frame.origin.x, frame.origin.y, 1};
            glUniformMatrix3fv(program.Uniform("clipFrame"), 1, GL_FALSE, matrix);
            glUniform2f(program.Uniform("clipHalfSize"), clip.halfSize.x, clip.halfSize.y);
            glUniform2f(program.Uniform("clipPixelsPerPoint"), clip.pixelsPerPoint.x, clip.pixelsPerPoint.y);
            glUniform4f(program.Uniform("clipRadii"), clip.radii.topLeft, clip.radii.topRight,
                        clip.radii.bottomRight, clip.radii.bottomLeft);
        }

        size_t count = 0;
        for (const Item& item : batch.items) count += item.quads * 6;
        glDrawElements(GL_TRIANGLES, GLsizei(count), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(firstIndex * sizeof(uint32_t)));
        firstIndex += count;
    }
    glDisable(GL_SCISSOR_TEST);
    glBindVertexArray(0);
}

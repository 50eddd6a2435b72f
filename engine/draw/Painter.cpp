#include "engine/draw/Painter.h"
#include "engine/base/Event.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/PaintedPage.h"
#include "engine/draw/TextLayout.h"

#include <algorithm>
#include <utility>

// The shaders and buffers for drawing all pages.
struct Painter::Studio {
    Quads quads;
    LayerTextures layerTextures;

    struct Frame { // everything a target shows at once
        Target target;
        bool mayRemain = false;                               // Remains may return true for its pages
        std::vector<uint64_t> looks = {};                     // its pages' numbers
        std::vector<std::unique_ptr<PaintedPage>> pages = {}; // excluding unchanged ones

        uint64_t Number(Color ground) const; // a hash of everything it shows
    };
    std::vector<Frame> frames;                         // being recorded, each needed by the previous one
    std::vector<std::unique_ptr<PaintedPage>> waiting; // paused while another one is drawn
    std::vector<std::unique_ptr<PaintedPage>> spare;   // finished ones, kept to reuse their memory

    void Tidy() {
        if (waiting.empty() && frames.empty()) quads.atlas.Trim();
    }
    void Draw(PaintedPage& recorded);
    void PutAway(std::unique_ptr<PaintedPage> done);
    void Add(const Look& look); // adds it to the frame being recorded
    Frame Record(std::unique_ptr<PaintedPage>& open, const Target& target, bool mayRemain,
                 const std::function<void()>& draw);
};

void Painter::Studio::Draw(PaintedPage& recorded) {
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

void Painter::Studio::PutAway(std::unique_ptr<PaintedPage> done) {
    done->textures.clear();
    layerTextures.GiveBack(*done);
    spare.push_back(std::move(done));
}

Painter::Painter() : studio(std::make_unique<Studio>()) {}
Painter::~Painter() = default;

int Painter::DrawCalls() const { return studio->quads.drawCalls; }

void Painter::Begin(const Target& target, float pixelsPerPoint) {
    studio->Tidy();
    studio->waiting.push_back(std::move(page));
    auto& spare = studio->spare;
    if (spare.empty())
        spare.push_back(std::make_unique<PaintedPage>(studio->quads.atlas, studio->layerTextures));
    page = std::move(spare.back());
    spare.pop_back();
    page->Begin(target, pixelsPerPoint);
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
        texture->Handle(); // marks it as still shown
        if (texture->Contents() != contents) return false;
    }
    studio->Add(look);
    return true;
}

Painter::Studio::Frame Painter::Studio::Record(std::unique_ptr<PaintedPage>& open, const Target& target,
                                               bool mayRemain, const std::function<void()>& draw) {
    Tidy();
    frames.push_back({.target = target, .mayRemain = mayRemain});
    const size_t before = waiting.size();
    Guarded(draw);
    while (waiting.size() > before) { // an error left a page unfinished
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
    const Affine& transform = page->Transform();
    const Rect room = WithoutBorder(box.rect, box.border); // the space for the picture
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
    // A gap of less than a pixel is just a rounding error.
    if (box.fit == PictureFit::Contain && texture && std::max(gap.x, gap.y) >= PixelSize()) {
        if (hasGround) page->AddBox(box, transform);
        const Vector2 corner = room.Center() - contained / 2;
        const Box inner{.rect = {corner.x, corner.y, contained.x, contained.y},
                        .tint = box.tint,
                        .material = box.material};
        const bool isRound = box.radii != Corners{};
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
    if (picture) page->textures.push_back(picture.texture);
    page->AddMesh(mesh, picture, material);
}

void Painter::Draw(TextLayout& text, Vector2 position, Color color, const TextOutline& outline) {
    const Affine transform = page->Transform() * Affine::Move(position);
    float size = text.style.size, scale = std::sqrt(std::abs(transform.Determinant()));
    const float right = text.lines.empty() ? 0 : text.lines.back().box.Right();
    const Rect around{-size, -size, right + 2 * size, text.Size().y + 2 * size};
    if (size * scale < 0.5f || !page->IsSeen(transform.Bounds(around))) return;

    text.Quads();
    std::vector<Color> colors;
    for (const auto& look : text.looks)
        colors.push_back(look.color ? look.color->WithAlpha(look.color->a * color.a) : color);
    for (const auto& line : text.underlines) {
        // Drawn as a border, an underline has the same thickness everywhere.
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

float Painter::PixelSize() const { return 1 / std::sqrt(std::abs(page->Transform().Determinant())); }

bool Painter::IsSeen(const Rect& bounds) const { return page->IsSeen(page->Transform().Bounds(bounds)); }

void Painter::Snap(Box& box) const {
    const Affine& transform = page->Transform();
    Vector2 scale{transform.right.x, transform.down.y};
    if (scale.x <= 0 || scale.y <= 0 || transform.right.y != 0 || transform.down.x != 0) return;

    // Anything thinner than a pixel would vanish.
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

void Painter::PushTransform(const Affine& transform) { page->PushTransform(transform); }
void Painter::PopTransform() { page->PopTransform(); }

void Painter::PushClip(const Rect& box, const Corners& radii, const Sides<float>& border) {
    page->PushClip(box, radii, border);
}
void Painter::PushMask(const std::function<void()>& shape) { page->PushMask(shape); }
void Painter::PushHole(const std::function<void()>& shape) { page->PushHole(shape); }
void Painter::PopClip() { page->PopClip(); }

void Painter::PushOpacity(float opacity) { page->PushOpacity(opacity); }
void Painter::PopOpacity() { page->PopOpacity(); }
void Painter::PushAlpha(float alpha) { page->PushAlpha(alpha); }
void Painter::PopAlpha() { page->PopAlpha(); }
void Painter::PushUnion() { page->PushUnion(); }
void Painter::PopUnion() { page->PopUnion(); }

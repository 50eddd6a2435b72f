#include "engine/draw/Painter.h"
#include "engine/base/Event.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/PaintedPage.h"
#include "engine/draw/TextLayout.h"

#include <algorithm>
#include <utility>

// Everything that's shared by all pages, such as shaders and buffers.
struct Painter::Backend {
    Quads quads;
    LayerTextures layerTextures;

    struct Frame { // everything a target shows at once
        Target target;
        bool canReusePages = false;                           // whether TryReuse may return true
        std::vector<uint64_t> pageDigests = {};               // of all pages, reused ones included
        std::vector<std::unique_ptr<PaintedPage>> pages = {}; // only those that were painted

        uint64_t DigestWith(Color background) const; // a hash of everything it shows
    };
    std::vector<Frame> frames;                             // being recorded, each needed by the previous one
    std::vector<std::unique_ptr<PaintedPage>> pausedPages; // while another one is drawn
    std::vector<std::unique_ptr<PaintedPage>> sparePages;  // finished ones, kept to reuse their memory

    void TrimAtlas();
    std::unique_ptr<PaintedPage> NewPage();
    void Draw(PaintedPage& recorded);
    void Recycle(std::unique_ptr<PaintedPage> used);
    FinishedPage AddToFrame(std::unique_ptr<PaintedPage> painted);
    void AddDigestToFrame(const FinishedPage& finished);
    // Returns the frame with all the pages that `draw` draws. `openPage` is the painter's own page. It's
    // the same one afterwards, even if `draw` fails.
    Frame Record(Frame frame, std::unique_ptr<PaintedPage>& openPage, const std::function<void()>& draw);
};

void Painter::Backend::TrimAtlas() {
    const bool isInUse = !pausedPages.empty() || !frames.empty(); // pages refer to glyphs until they're drawn
    if (!isInUse) quads.atlas.Trim();
}

std::unique_ptr<PaintedPage> Painter::Backend::NewPage() {
    if (sparePages.empty()) return std::make_unique<PaintedPage>(quads.atlas, layerTextures);
    std::unique_ptr<PaintedPage> spare = std::move(sparePages.back());
    sparePages.pop_back();
    return spare;
}

void Painter::Backend::Draw(PaintedPage& recorded) {
    Layer& pageLayer = recorded.openLayers.front();
    std::vector<Layer*> allLayers;
    for (Layer& layer : recorded.finishedLayers) allLayers.push_back(&layer);
    allLayers.push_back(&pageLayer);
    quads.Upload(recorded.vertices, allLayers);
    for (const Layer& layer : recorded.finishedLayers) {
        layer.target.Fill(Color::Clear());
        quads.Draw(layer, recorded.clips, layer.target, layer.area);
    }
    // The page's own layer is drawn last, since it shows the others.
    quads.Draw(pageLayer, recorded.clips, recorded.target, recorded.PageBounds());
}

void Painter::Backend::Recycle(std::unique_ptr<PaintedPage> used) {
    used->textures.clear();
    layerTextures.Release(*used);
    sparePages.push_back(std::move(used));
}

Painter::Painter() : backend(std::make_unique<Backend>()) {}
Painter::~Painter() = default;

int Painter::DrawCalls() const { return backend->quads.drawCalls; }

void Painter::Begin(const Target& target, float pixelsPerPoint) {
    backend->TrimAtlas();
    backend->pausedPages.push_back(std::move(page));
    page = backend->NewPage();
    page->Begin(target, pixelsPerPoint);
}

Painter::FinishedPage Painter::End() {
    std::unique_ptr<PaintedPage> painted = std::move(page);
    page = std::move(backend->pausedPages.back());
    backend->pausedPages.pop_back();

    // While a frame is recorded, the textures that it shows may be drawn, too. They aren't part of the frame.
    const auto& frames = backend->frames;
    const bool isPartOfFrame = !frames.empty() && frames.back().target == painted->target;
    if (isPartOfFrame) return backend->AddToFrame(std::move(painted)); // Repaint draws it later, if needed
    backend->Draw(*painted);
    backend->Recycle(std::move(painted));
    return {}; // only pages of a frame can be reused
}

// Adds a page that was painted anew to the frame being recorded.
Painter::FinishedPage Painter::Backend::AddToFrame(std::unique_ptr<PaintedPage> painted) {
    Digest digest;
    painted->AddTo(digest);
    FinishedPage finished{.digest = digest.Value(), .hidesPagesBelow = painted->hidesPagesBelow};
    for (auto& texture : painted->textures) {
        const uint64_t contentsId = texture->ContentsId();
        finished.textures.emplace_back(std::move(texture), contentsId);
    }
    AddDigestToFrame(finished);
    const bool canBeReused = !painted->hasMaterials; // materials may change on their own
    frames.back().pages.push_back(std::move(painted));
    return canBeReused ? finished : FinishedPage{};
}

// Adds the digest of a page that was painted anew or is reused. If the page hides all pages below it,
// they're removed from the frame.
void Painter::Backend::AddDigestToFrame(const FinishedPage& finished) {
    Frame& frame = frames.back();
    if (finished.hidesPagesBelow) {
        frame.pageDigests.clear();
        for (auto& hiddenPage : frame.pages) Recycle(std::move(hiddenPage));
        frame.pages.clear();
    }
    frame.pageDigests.push_back(finished.digest);
}

bool Painter::TryReuse(const FinishedPage& lastPage, const Target& target) {
    const bool isReusable = lastPage.digest != 0;
    if (backend->frames.empty() || !isReusable) return false;
    const Backend::Frame& frame = backend->frames.back();
    if (frame.target != target || !frame.canReusePages) return false;
    // A page also changes when a texture it shows does.
    for (const auto& [texture, contentsId] : lastPage.textures) {
        texture->Request(); // keeps the texture loaded, or draws it, which changes its ContentsId
        if (texture->ContentsId() != contentsId) return false;
    }
    backend->AddDigestToFrame(lastPage);
    return true;
}

Painter::Backend::Frame Painter::Backend::Record(Frame frame, std::unique_ptr<PaintedPage>& openPage,
                                                 const std::function<void()>& draw) {
    TrimAtlas(); // comes first, since the atlas isn't trimmed while a frame is being recorded
    frames.push_back(std::move(frame));
    const size_t pausedBefore = pausedPages.size();
    Guarded(draw);
    // Begin pauses the open page until End. If an error in `draw` has prevented that, the unfinished page is
    // dropped here, and the paused one continues.
    while (pausedPages.size() > pausedBefore) {
        Recycle(std::move(openPage));
        openPage = std::move(pausedPages.back());
        pausedPages.pop_back();
    }
    Frame recorded = std::move(frames.back());
    frames.pop_back();
    return recorded;
}

uint64_t Painter::Backend::Frame::DigestWith(Color background) const {
    Digest digest;
    digest.Add(target, background);
    digest.Add(pageDigests);
    return digest.Value();
}

bool Painter::IsUnchanged(const Target& target, Color background, uint64_t lastDigest,
                          const std::function<void()>& draw) {
    Backend::Frame frame = backend->Record({.target = target, .canReusePages = true}, page, draw);
    for (auto& recorded : frame.pages) backend->Recycle(std::move(recorded));
    return frame.DigestWith(background) == lastDigest;
}

bool Painter::Repaint(const Target& target, Color background, uint64_t& lastDigest,
                      const std::function<void()>& draw) {
    // Pages aren't reused here: if anything has changed, the target is cleared, and all of them are drawn.
    Backend::Frame frame = backend->Record({.target = target, .canReusePages = false}, page, draw);
    const uint64_t digest = frame.DigestWith(background);
    const bool hasChanged = digest != lastDigest;
    lastDigest = digest;
    if (hasChanged) target.Fill(background);
    for (auto& recorded : frame.pages) {
        if (hasChanged) backend->Draw(*recorded);
        backend->Recycle(std::move(recorded));
    }
    return hasChanged;
}

static void DrawWithoutPicture(PaintedPage& page, const Box& box) {
    const bool isVisible = box.color.a > 0 || box.border != Sides<float>{};
    if (isVisible) page.AddBox(box, page.Transform());
}

// Draws only the picture, at this size, in the middle of the space inside the border.
static void DrawCentered(PaintedPage& page, const Box& box, const Rect& space, Vector2 size) {
    const Rect& pictureArea = box.picture->area;
    const Vector2 corner = space.Center() - size / 2;
    const Box pictureBox{
        .rect = {corner.x, corner.y, size.x, size.y}, .tint = box.tint, .material = box.material};
    const bool hasRoundCorners = box.radii != Corners{};
    if (hasRoundCorners) page.PushClip(box.rect, box.radii, box.border);
    // `pictureBox` shows the picture and nothing around it, so on the texture, both have the same area.
    page.AddBox(pictureBox, page.Transform(), box.picture->texture.get(), pictureArea, pictureArea);
    if (hasRoundCorners) page.PopClip();
}

// Draws a box whose picture keeps its proportions, with a gap on two sides of the picture. Returns false
// without drawing anything if the picture fills the space. `pixelSize` is in points.
static bool TryDrawWithGap(PaintedPage& page, const Box& box, const Rect& space, float pixelSize) {
    const Vector2 pictureSize = box.picture->area.Size(), scale = space.Size() / pictureSize;
    const Vector2 size = pictureSize * std::min(scale.x, scale.y);
    const Vector2 gap = space.Size() - size;
    const bool isVisibleGap = std::max(gap.x, gap.y) >= pixelSize; // a smaller one is a rounding error
    if (!isVisibleGap) return false;
    DrawWithoutPicture(page, box);
    DrawCentered(page, box, space, size);
    return true;
}

// Where the whole box, including its border, would be on its picture's texture. The picture's center is at
// the center of the space inside the border. `pictureArea` is the part of the texture with the picture,
// `scale` how many points each of its pixels covers.
static Rect BoxOnTexture(const Rect& box, const Rect& space, const Rect& pictureArea, Vector2 scale) {
    const Vector2 toSpaceCenter = space.Center() - box.Position();
    const Vector2 corner = pictureArea.Center() - toSpaceCenter / scale;
    const Vector2 size = box.Size() / scale;
    return {corner.x, corner.y, size.x, size.y};
}

void Painter::Draw(const Box& box) {
    const Affine& transform = page->Transform();
    Texture* texture = box.picture ? box.picture->texture.get() : nullptr;
    // TryReuse needs the list of all textures on the page: once any of them has changed, so has the page.
    if (texture && page->IsSeen(transform.Bounds(box.rect))) page->textures.push_back(box.picture->texture);

    const Rect space = WithoutBorder(box.rect, box.border); // for the picture
    const bool hasPicture = (texture || box.material) && space.width > 0 && space.height > 0;
    if (!hasPicture) {
        DrawWithoutPicture(*page, box);
        return;
    }

    // Without a texture, a material paints the box as if it had a picture of one pixel.
    const Rect pictureArea = texture ? box.picture->area : Rect{0, 0, 1, 1};
    const bool mayLeaveGap = box.fit == PictureFit::Contain && texture;
    if (mayLeaveGap && TryDrawWithGap(*page, box, space, PixelSize())) return;

    Vector2 scale = space.Size() / pictureArea.Size(); // stretches the picture to fill the space
    if (box.fit == PictureFit::Cover) {
        const float larger = std::max(scale.x, scale.y);
        scale = {larger, larger};
    }
    page->AddBox(box, transform, texture, pictureArea, BoxOnTexture(box.rect, space, pictureArea, scale));
}

void Painter::Draw(const Mesh& mesh, const Sprite& picture, const Material* material) {
    if (mesh.triangles.empty()) return;
    if (picture) page->textures.push_back(picture.texture);
    page->AddMesh(mesh, picture, material);
}

// The lines with a margin on all sides, since letters and outlines can extend beyond them.
static Rect MaxBounds(const TextLayout& text, float margin) {
    float left = 0, right = 0; // a centered line can be wider than its space
    for (const TextLayout::Line& line : text.Lines()) {
        left = std::min(left, line.box.x);
        right = std::max(right, line.box.Right());
    }
    return {left - margin, -margin, right - left + 2 * margin, text.Size().y + 2 * margin};
}

// An underline is drawn as a border, since Snap gives borders of the same width the same number of pixels.
static Box UnderlineBox(const Rect& line, Vector2 position, Color color) {
    return {.rect = {line.x + position.x, line.y + position.y, line.width, line.height},
            .border = {.top = line.height},
            .borderColor = {color, color, color, color}};
}

// A look without a color of its own has the text's color. All fade with the text.
static std::vector<Color> ColorsOf(const std::vector<TextRun::Look>& looks, Color textColor) {
    std::vector<Color> colors;
    for (const TextRun::Look& look : looks)
        colors.push_back(look.color ? look.color->WithAlpha(look.color->a * textColor.a) : textColor);
    return colors;
}

void Painter::Draw(TextLayout& text, Vector2 position, Color color, const TextOutline& outline) {
    const Affine transform = page->Transform() * Affine::Move(position);
    const float size = text.style.size;
    const float pixelsPerPoint = std::sqrt(std::abs(transform.Determinant()));
    const bool isTooSmall = size * pixelsPerPoint < 0.5f;
    if (isTooSmall || !page->IsSeen(transform.Bounds(MaxBounds(text, size)))) return;

    text.PlaceLetters(); // and their underlines
    const std::vector<Color> colors = ColorsOf(text.looks, color);
    for (const auto& underline : text.underlines) {
        Box box = UnderlineBox(underline.box, position, colors[underline.look]);
        Snap(box);
        Draw(box);
    }

    if (outline.width > 0) {
        const Color outlineColor = outline.color.WithAlpha(outline.color.a * color.a);
        const std::vector<Color> outlineColors(colors.size(), outlineColor);
        page->AddLetters(text, transform, outlineColors, outline.width / size);
    }
    page->AddLetters(text, transform, colors);
}

float Painter::PixelSize() const { return 1 / std::sqrt(std::abs(page->Transform().Determinant())); }

bool Painter::IsSeen(const Rect& bounds) const { return page->IsSeen(page->Transform().Bounds(bounds)); }

// Rounds a border's width to whole pixels, but keeps it visible.
static float SnapWidth(float width, float pixelsPerPoint) {
    if (width <= 0) return width;
    const float pixels = std::max(std::round(width * pixelsPerPoint), 1.f);
    return pixels / pixelsPerPoint;
}

void Painter::Snap(Box& box) const {
    const Affine& transform = page->Transform();
    if (!IsUpright(transform)) return;
    const Vector2 scale{transform.right.x, transform.down.y};

    const Rect pixels = WholePixels(transform.Bounds(box.rect));
    const Vector2 corner = (pixels.Position() - transform.origin) / scale;
    box.rect.x = corner.x;
    box.rect.y = corner.y;
    // Anything thinner than a pixel would vanish.
    if (box.rect.width > 0) box.rect.width = std::max(pixels.width, 1.f) / scale.x;
    if (box.rect.height > 0) box.rect.height = std::max(pixels.height, 1.f) / scale.y;

    box.border = {.left = SnapWidth(box.border.left, scale.x),
                  .top = SnapWidth(box.border.top, scale.y),
                  .right = SnapWidth(box.border.right, scale.x),
                  .bottom = SnapWidth(box.border.bottom, scale.y)};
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

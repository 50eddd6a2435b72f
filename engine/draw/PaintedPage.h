// PaintedPage: what a Painter has drawn on a page, sorted into layers, ready for the graphics card.
#pragma once

#include "engine/draw/Digest.h"
#include "engine/draw/LayerTextures.h"
#include "engine/draw/Quads.h"

#include <algorithm>
#include <functional>
#include <optional>

struct Mesh;
class TextLayout;

Rect WithoutBorder(const Rect& r, const Sides<float>& border);
Rect WholePixels(const Rect& r);         // those that are at least half covered
bool IsUpright(const Affine& transform); // neither turned nor flipped

class PaintedPage {
public:
    PaintedPage(GlyphAtlas& glyphAtlas, LayerTextures& textures)
        : atlas(glyphAtlas), layerTextures(textures) {}

    // Resets to an empty page, reusing its memory.
    void Begin(const Target& onto, float pixelsPerPoint);

    const Rect& PageBounds() const { return clips[DrawState::WholePage].bounds; }
    bool IsSeen(const Rect& bounds) const { return bounds.Overlaps(CurrentClip().bounds); }
    // `pictureArea` is the part of the texture to paint, in pixels. For a material without a texture, it's a
    // single pixel. `boxOnTexture` is where the whole box would be on the texture; it may extend beyond the
    // picture.
    void AddBox(const Box& box, const Affine& transform, Texture* texture = nullptr, Rect pictureArea = {},
                Rect boxOnTexture = {});
    // Takes a color for each of the text's looks. The outline's width is for a font size of 1.
    void AddLetters(const TextLayout& text, const Affine& transform, const std::vector<Color>& colors,
                    float outline = 0);
    void AddMesh(const Mesh& mesh, const Sprite& picture, const Material* material);

    // Same as in Painter, which explains them.
    const Affine& Transform() const { return transforms.back(); }
    void PushTransform(const Affine& transform) { transforms.push_back(Transform() * transform); }
    void PopTransform() { transforms.pop_back(); }
    void PushOpacity(float opacity);
    void PopOpacity();
    void PushAlpha(float alpha) { alphas.push_back(alphas.back() * std::clamp(alpha, 0.f, 1.f)); }
    void PopAlpha() { alphas.pop_back(); }
    void PushUnion() { openLayers.push_back({.isUnion = true}); }
    void PopUnion() { CloseLayer(); }
    void PushClip(const Rect& box, const Corners& radii, const Sides<float>& border);
    void PushMask(const std::function<void()>& shape);
    void PushHole(const std::function<void()>& shape);
    void PopClip();

    void AddTo(Digest& digest) const;

    // What Painter needs to draw the page once it's finished.
    Target target;
    std::vector<Clip> clips;           // all the page's clips; the first is the whole page
    std::vector<Layer> openLayers;     // each nested in the previous one; the first is the page's own
    std::vector<Layer> finishedLayers; // in drawing order
    Vertices vertices;
    bool hidesPagesBelow = false;                   // covers all pages drawn before it
    std::vector<std::shared_ptr<Texture>> textures; // textures shown on the page
    bool hasMaterials = false;                      // if so, the page may change on its own

private:
    struct BoxInfo;
    const Clip& CurrentClip() const { return clips[size_t(clipStack.back())]; }
    void AddBoxParts(const BoxInfo& info, const std::optional<Rect>& inside);
    void AddBoxPart(const BoxInfo& info, int traits, Vector2 from, Vector2 to);
    void Add(DrawState state, const Rect& bounds, size_t first, size_t count);
    void ApplyClip(DrawState& state, const Rect& bounds) const;
    bool CoversPage(const DrawState& state, const Rect& bounds, size_t first) const;
    unsigned RequestPicture(Texture* texture, const Material* material);
    Rect AddGlyph(const GlyphAtlas::Cell& cell, const Affine& toPage, Rgba color); // returns its bounds
    Layer RecordMask(const std::function<void()>& shape);
    void OpenLayerFor(Clip& clip);
    void PushClip(const Clip& clip);
    void PushMask(Clip clip, Layer mask);
    void CloseLayer();
    void AddParts(const Layer& layer);
    void AddAsPicture(Layer layer);
    bool AssignTexture(Layer& layer);

    GlyphAtlas& atlas;
    LayerTextures& layerTextures;
    float density = 1; // pixels per point
    std::vector<Affine> transforms;
    std::vector<float> alphas;
    std::vector<int> clipStack;
    Digest contentsDigest; // hash of its textures and materials
};

// Draws the boxes, pictures and text of pages, one on top of the other, in few draw calls.
#pragma once

#include "engine/base/Affine.h"
#include "engine/draw/Texture.h"

#include <functional>
#include <memory>
#include <utility>
#include <vector>

class Material;
struct Mesh;
class PaintedPage;
class TextLayout;

struct Corners {
    float topLeft = 0, topRight = 0, bottomRight = 0, bottomLeft = 0;
    bool operator==(const Corners&) const = default;
};

enum class PictureFit : uint8_t { Stretch, Cover, Contain };

// An element's own look: its background, border and image.
struct Box {
    Rect rect;
    Corners radii = {}; // reduced if they don't fit
    Color color = Color::Clear();
    const Sprite* picture = nullptr; // drawn over the color, inside the border
    PictureFit fit = PictureFit::Stretch;
    Color tint = Color::White();
    const Material* material = nullptr; // paints the picture, or the box if there's no picture
    Sides<float> border = {};
    Sides<Color> borderColor = {};
};

// An outline drawn behind the letters.
struct TextOutline {
    float width = 0; // in the same unit as the font size
    Color color{0, 0, 0, 1};
};

class Painter {
public:
    Painter();
    ~Painter();

    // Everything is drawn between Begin and End, in points from the target's top left corner. Begin and End
    // calls for other targets can be nested in between.
    void Begin(const Target& target, float pixelsPerPoint = 1);
    // Describes a page that's done. Two pages with the same digest look the same.
    struct FinishedPage {
        uint64_t digest = 0; // 0 if the page can't be reused
        bool hidesPagesBelow = false;
        std::vector<std::pair<std::shared_ptr<Texture>, uint64_t>> textures; // each with its ContentsId()
    };
    FinishedPage End(); // the result is for TryReuse

    void Draw(const Box& box);
    void Draw(TextLayout& text, Vector2 position, Color color, const TextOutline& outline = {});
    // Uses the mesh's own colors, optionally with a picture or a material.
    void Draw(const Mesh& mesh, const Sprite& picture = {}, const Material* material = nullptr);

    float PixelSize() const;               // in points
    bool IsSeen(const Rect& bounds) const; // whether any of it is inside the clips

    // Draws a whole frame unless it looks the same as the last one, and returns whether it was drawn. Pages
    // that `draw` draws into the same target become part of the frame. `lastDigest` identifies what the last
    // frame showed, or is 0 if the frame has to be drawn in any case; it's replaced by the new frame's.
    bool Repaint(const Target& target, Color background, uint64_t& lastDigest,
                 const std::function<void()>& draw);
    // Whether Repaint would find the frame unchanged. It's quicker, since unchanged pages can skip drawing
    // with TryReuse.
    bool IsUnchanged(const Target& target, Color background, uint64_t lastDigest,
                     const std::function<void()>& draw);
    // Pages that know they haven't changed call this in `draw`. It's only true during IsUnchanged, since
    // Repaint needs all pages:
    //
    //     if (!hasChanged && painter.TryReuse(lastPage, target)) return;
    //     painter.Begin(target);
    //     ...
    //     lastPage = painter.End();
    bool TryReuse(const FinishedPage& lastPage, const Target& target);
    int DrawCalls() const; // since the program started

    // Aligns an upright box's edges and borders with whole pixels. This keeps boxes at rest crisp, with no
    // gaps between neighbors, but makes slowly moving boxes judder.
    void Snap(Box& box) const;

    // Each of these applies to everything drawn until its Pop.
    void PushTransform(const Affine& transform); // relative to the previous one
    void PopTransform();
    // Clips to the inside of a box, excluding its border, within the current clip.
    void PushClip(const Rect& box, const Corners& radii = {}, const Sides<float>& border = {});
    void PopClip();
    // Clips to wherever the shape draws something, within the current clip.
    void PushMask(const std::function<void()>& shape);
    void PopMask() { PopClip(); }
    // Clips to wherever the shape draws nothing.
    void PushHole(const std::function<void()>& shape);
    void PopHole() { PopClip(); }
    void PushOpacity(float opacity); // everything that follows fades as one picture
    void PopOpacity();
    // The boxes that follow don't show through each other: where they overlap, the more opaque one shows.
    void PushUnion();
    void PopUnion();
    void PushAlpha(float alpha); // things that follow fade separately, so they show through each other
    void PopAlpha();

private:
    struct Backend;
    std::unique_ptr<Backend> backend;
    std::unique_ptr<PaintedPage> page; // the page between Begin and End
};

// Draws pages: boxes, pictures and texts, each over the ones before, in few draw calls.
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

// An element's own picture: its background, border and image.
struct Box {
    Rect rect;
    Corners radii = {}; // made smaller where they don't fit
    Color color = Color::Clear();
    const Sprite* picture = nullptr; // over the colour, fitted into the border
    PictureFit fit = PictureFit::Stretch;
    Color tint = Color::White();
    const Material* material = nullptr; // paints the picture, or paints without one
    Sides<float> border = {};
    Sides<Color> borderColor = {};
};

// Behind a text's letters.
struct TextOutline {
    float width = 0; // in the lengths of the font size
    Color color{0, 0, 0, 1};
};

class Painter {
public:
    Painter();
    ~Painter();

    // Everything is drawn between these two, in points of the target's scale from its top left corner. Other
    // targets may have their turn in between.
    void Begin(const Target& target, float pixelsPerPoint = 1);
    // What came out: two pages with the same number look alike.
    struct Look {
        uint64_t number = 0; // 0: it may change by itself
        bool hidesOthers = false;
        std::vector<std::pair<std::shared_ptr<Texture>, uint64_t>> textures; // each with its contents
    };
    Look End();

    void Draw(const Box& box);
    void Draw(TextLayout& text, Vector2 position, Color color, const TextOutline& outline = {});
    // In its colours alone, or with a picture or a material.
    void Draw(const Mesh& mesh, const Sprite& picture = {}, const Material* material = nullptr);

    float PixelSize() const;               // in points
    bool IsSeen(const Rect& bounds) const; // some of it, inside the edges that clip

    // Draws a whole frame, unless it is the last one again, and tells whether it did. Pages that are drawn
    // meanwhile into the same target become parts of it.
    bool Repaint(const Target& target, Color ground, uint64_t& last, const std::function<void()>& draw);
    // Whether Repaint would find the last frame again. Pages that know that they haven't changed needn't be
    // drawn for that:
    //
    //     if (!hasChanged && painter.Remains(look, target)) return;
    //     painter.Begin(target);
    //     ...
    //     look = painter.End();
    bool IsAtRest(const Target& target, Color ground, uint64_t last, const std::function<void()>& draw);
    bool Remains(const Look& look, const Target& target);
    int DrawCalls() const; // since the program began

    // Moves the edges of an upright box and its borders to whole pixels. What stands still looks crisp this
    // way, and neighbours leave no gap; what moves slowly would jerk.
    void Snap(Box& box) const;

    // Each holds for what is drawn until its Pop.
    void PushTransform(const Affine& transform); // within the one before
    void PopTransform();
    // To the inside of a box, without its border, within the clip before.
    void PushClip(const Rect& box, const Corners& radii = {}, const Sides<float>& border = {});
    void PopClip();
    // To where the shape draws something, within the clip before.
    void PushMask(const std::function<void()>& shape);
    void PopMask() { PopClip(); }
    // To where it draws nothing.
    void PushHole(const std::function<void()>& shape);
    void PopHole() { PopClip(); }
    void PushOpacity(float opacity); // what follows fades as one picture
    void PopOpacity();
    // The boxes that follow don't show through each other: where they overlap, the stronger one is seen.
    void PushUnion();
    void PopUnion();
    void PushAlpha(float alpha); // what follows fades piece by piece, so that one shines through another
    void PopAlpha();

private:
    struct Studio;
    std::unique_ptr<Studio> studio;
    std::unique_ptr<PaintedPage> page; // the one between Begin and End
};

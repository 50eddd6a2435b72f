// CanvasImage: a picture fitted into its object's rectangle, or a plain color that fills it.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/draw/SpriteRenderer.h"

ENUM(FillKind, Whole, Horizontal, Vertical, Radial)

class CanvasImage : public SpriteRenderer {
public:
    FillKind fillKind = FillKind::Whole;
    float fill = 1;         // how much is shown: from the left, from the bottom, or clockwise from the top
    bool stretches = false; // fills the whole rectangle instead of keeping the picture's proportions
    Sides<float> slices;    // the sprite's borders, in pixels, which don't stretch
    float round = 0;        // corner radius
    bool takesHits = true;

    void FadeTo(float alpha, double seconds); // on top of its color's own alpha
    void DrawShape(Painter& painter);         // in white instead of its color, for masks and shadows

    void Fields(Archive& archive) override;

protected:
    Rect OwnBounds() const override;
    void Draw(Painter& painter) override;
    bool IsTouchedAt(Vector2 worldPoint) const override;

private:
    void Advance(float seconds) override;
    Rect PictureBounds() const;
    // `whole` is where the whole picture would be, of which only `part` is shown.
    void DrawPart(Painter& painter, const Rect& whole, const Rect& part) const;
    void DrawSlices(Painter& painter, const Rect& whole, const Rect& part) const;
    Sides<float> SliceBordersIn(const Rect& whole) const; // smaller than `slices` if those don't fit
    void DrawSector(Painter& painter, const Rect& whole) const;

    float fade = 1, fadeEnd = 1, fadeSpeed = 0;
};

// CanvasImage: a picture, as large as fits into its object's rectangle, or a plain colour over all of it.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/draw/SpriteRenderer.h"

ENUM(FillKind, Whole, Horizontal, Vertical, Radial)

class CanvasImage : public SpriteRenderer {
public:
    FillKind fillKind = FillKind::Whole;
    float fill = 1;         // how much of it is there: from the left, from below, or clockwise from above
    bool stretches = false; // over all of the rectangle
    Sides<float> slices;    // its sprite's borders, in pixels, which don't stretch when the rest does
    float round = 0;        // its corners
    bool takesHits = true;

    void FadeTo(float alpha, double seconds); // whatever its colour is meanwhile
    void DrawShape(Painter& painter);         // without its colour

    void Fields(Archive& archive) override;

protected:
    Rect OwnBounds() const override;
    void Draw(Painter& painter) override;
    bool IsTouchedAt(Vector2 worldPoint) const override;

private:
    void Advance(float seconds) override;
    void DrawSlices(Painter& painter, const Rect& whole, const Rect& part) const;
    void DrawSector(Painter& painter, const Rect& whole) const;

    float fade = 1, fadeEnd = 1, fadeSpeed = 0;
};

// CanvasText: a text in its object's rectangle.
#pragma once

#include "engine/canvas/CanvasPass.h"
#include "engine/draw/TextRenderer.h"

ENUM(TextPlace, Top, Middle, Bottom)

class CanvasText : public TextRenderer, public CanvasPart {
public:
    TextPlace place = TextPlace::Middle;
    Vector2 sizeRange; // with a highest size above 0, the largest font that fits
    bool takesHits = false;

    Vector2 PreferredSize(float width = 0) const; // within a width, or without one
    Vector2 RenderedSize() const;                 // of its lines as they are laid out

    // Whenever any text on a canvas has changed; it is laid out by then.
    static inline Event<Ref<CanvasText>> Changed;

    void Fields(Archive& archive) override;

protected:
    Rect OwnBounds() const override;
    void Draw(Painter& painter) override;
    bool IsTouchedAt(Vector2 worldPoint) const override;

private:
    void Enabled() override;
    void Disabled() override;
    void Describe(Digest& digest) const override;
    void Noticed() override { Changed(this); }
    Rect Arrange() const; // the room that its lines take
    float LargestFitting(Vector2 room) const;

    mutable uint64_t fitted = 0; // what the font size was found for
    mutable float fittedSize = 0;
};

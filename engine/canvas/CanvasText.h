// CanvasText: text in its object's rectangle.
#pragma once

#include "engine/canvas/CanvasPass.h"
#include "engine/draw/TextRenderer.h"

ENUM(TextPlace, Top, Middle, Bottom)

class CanvasText : public TextRenderer, public CanvasPart {
public:
    TextPlace place = TextPlace::Middle;
    Vector2 sizeRange;  // if y is above 0, the font uses the largest size in this range that fits
    bool isRich = true; // interprets tags; off for user-entered names
    bool takesHits = false;

    Vector2 PreferredSize(float width = 0) const; // wrapped to this width, if any
    Vector2 RenderedSize() const;                 // of the lines as laid out

    // The characters as laid out, not counting tags and line breaks. Changes to them last until the text or
    // its width changes.
    size_t CharacterCount() const;
    Rect CharacterBounds(size_t character) const; // in its object's space, y up; zero width if not shown
    void MoveCharacter(size_t character, Vector2 by);
    void SetCharacterColor(size_t character, Color newColor);

    // Raised when text on a canvas has changed and been laid out.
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
    void LaidOut() override { Changed(this); }
    std::string Markup() const { return isRich ? text : Literal(text); }
    void UpdateLines() const; // arranges them again if what they depend on has changed
    Rect LinesBounds() const; // the space they take up, with y down
    void ArrangeLines(Vector2 available) const;
    float LargestFittingSize(Vector2 available) const; // of the font
    bool FitsAt(float size, Vector2 available) const;

    mutable uint64_t arrangedDigest = 0; // of what its lines depend on
};

// CanvasText: a text in its object's rectangle.
#pragma once

#include "engine/canvas/CanvasPass.h"
#include "engine/draw/TextRenderer.h"

ENUM(TextPlace, Top, Middle, Bottom)

class CanvasText : public TextRenderer, public CanvasPart {
public:
    TextPlace place = TextPlace::Middle;
    Vector2 sizeRange;  // with a highest size above 0, the largest font that fits
    bool isRich = true; // knows tags; names that somebody typed go into a plain text
    bool takesHits = false;

    Vector2 PreferredSize(float width = 0) const; // within a width, or without one
    Vector2 RenderedSize() const;                 // of its lines as they are laid out

    // The text's characters as they are laid out, without tags and line breaks. What is changed about them
    // holds until the text or its width changes.
    size_t CharacterCount() const;
    Rect CharacterBounds(size_t character) const; // in its object's space, y upwards; no width if unseen
    void MoveCharacter(size_t character, Vector2 by);
    void SetCharacterColor(size_t character, Color newColor);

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
    std::string Written() const { return isRich ? text : Literal(text); }
    Rect Arrange() const; // the room that its lines take
    float LargestFitting(Vector2 room) const;

    mutable uint64_t arranged = 0; // what its lines were made for
};

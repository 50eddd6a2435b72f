// TextElement: an element that shows text: a label, or a button with no elements in it.
//
// Text can use <b>, <u>, <color=#RRGGBB> and <br>. Literal(), in engine/draw/Markup.h, makes any text appear
// exactly as written.
#pragma once

#include "engine/ui/Element.h"

class TextElement : public Element {
public:
    explicit TextElement(std::string text = {});
    ~TextElement() override;

    const std::string& Text() const { return text; } // as set
    void SetText(std::string text);
    Vector2 TextSize() const; // size of its lines, which may extend past the box

    // The natural size of a text in this element's font, at its own font size or another one.
    Vector2 MeasureText(const std::string& text, float fontSize = 0) const;

    void Fields(Archive& archive) override;

protected:
    void Restyled() override;
    void PanelChanged() override;
    void LaidOut() override;
    void Draw(Painter& painter) override;

private:
    struct Typeset;

    static Vector2 Measure(void* owner, float width);
    void Refresh();
    void SendTextLaidOut();

    std::string text;
    std::unique_ptr<Typeset> typeset;
    Vector2 textPosition;     // in the element
    float arrangedWidth = -1; // the width its lines were arranged for; -1 if they haven't been yet
    bool isStyled = false;
};

// TextElement: what shows a text: labels, and buttons without elements in them.
//
// Texts know <b>, <u>, <color=#RRGGBB> and <br>; Literal() makes any text show as it stands.
#pragma once

#include "engine/ui/Element.h"

class TextElement : public Element {
public:
    explicit TextElement(std::string text = {});
    ~TextElement() override;

    const std::string& Text() const { return text; } // as it was set
    void SetText(std::string text);
    Vector2 TextSize() const; // of its lines, which may be longer than its box

    // The size that a text takes without limits, in this element's font and its size or another one.
    Vector2 MeasureText(const std::string& text, float fontSize = 0) const;

    void Fields(Archive& archive) override;

protected:
    void Restyled() override;
    void PanelChanged() override;
    void LaidOut() override;
    void Draw(Painter& painter) override;

private:
    struct Typeset;

    void Refresh();

    std::string text;
    std::unique_ptr<Typeset> typeset;
    Vector2 place; // of the text in the element
    float arrangedWidth = -1;
    bool isStyled = false;
};

#include "engine/ui/TextElement.h"

#include "engine/base/Fields.h"
#include "engine/draw/Painter.h"
#include "engine/ui/LayoutTemplate.h"

TextElement::TextElement(std::string t)
    : Element([](void* owner, float width) {
          auto& self = *static_cast<TextElement*>(static_cast<Element*>(owner));
          return self.text.empty() ? Vector2() : self.layout.Measure(width);
      }),
      text(std::move(t)) {}

void TextElement::SetText(std::string now) {
    if (text == now) return;
    text = std::move(now);
    Refresh();
}

void TextElement::Refresh() {
    layout.Set(text, look);
    arrangedWidth = -1;
    ContentChanged();
}

void TextElement::Restyled() {
    const TextLook& shown = Shown().text;
    TextStyle now{.size = shown.fontSize,
                  .bold = shown.weight == FontWeight::Bold,
                  .wraps = shown.whiteSpace == WhiteSpace::Normal,
                  .align = shown.align};
    if (isStyled && now == look) return;
    look = now;
    isStyled = true;
    Refresh();
}

void TextElement::LaidOut() {
    float width = ContentBox().width;
    if (width == arrangedWidth) return;
    layout.Arrange(arrangedWidth = width);
    TextLaidOut event;
    event.quads = layout.Quads();
    Send(event);
}

void TextElement::Draw(Painter& painter) {
    if (!text.empty()) painter.Draw(layout, ContentBox().Position(), Shown().text.color);
}

Vector2 TextElement::MeasureText(const std::string& other, float fontSize) const {
    TextStyle style = look;
    if (fontSize > 0) style.size = fontSize;
    TextLayout measured;
    measured.Set(other, style);
    return measured.Measure(OpenSize);
}

void TextElement::Fields(Archive& archive) {
    Element::Fields(archive);
    Set(archive, "text", this, &TextElement::SetText);
}

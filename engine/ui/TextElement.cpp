#include "engine/ui/TextElement.h"

#include "engine/base/Fields.h"
#include "engine/draw/Painter.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Properties.h"

#include <algorithm>

// A text's last word takes the one before it along to its line, since a word alone there looks lost.
static std::string WithLastWordsTogether(std::string text) {
    static constexpr int MinSpaces = 3;      // shorter texts are names and buttons, which may be narrow
    static constexpr size_t MaxLetters = 12; // of both words, so that the two fit anywhere
    if (std::ranges::count(text, ' ') < MinSpaces) return text;
    const size_t last = text.rfind(' '), lastTwo = text.find_last_of(" \n", last - 1) + 1;
    const bool areTogether = text.find("\u00A0", lastTwo) != text.npos;
    if (!areTogether && text.size() - lastTwo <= MaxLetters) text.replace(last, 1, "\u00A0");
    return text;
}

struct TextElement::Typeset {
    TextStyle style;
    TextLayout layout;
};

TextElement::TextElement(std::string t)
    : Element([](void* owner, float width) {
          auto& self = *static_cast<TextElement*>(static_cast<Element*>(owner));
          return self.text.empty() ? Vector2() : self.typeset->layout.Measure(width);
      }),
      text(std::move(t)), typeset(std::make_unique<Typeset>()) {}

TextElement::~TextElement() = default;

Vector2 TextElement::TextSize() const { return typeset->layout.Size(); }

void TextElement::SetText(std::string newText) {
    if (text == newText) return;
    text = std::move(newText);
    Refresh();
}

void TextElement::Refresh() {
    typeset->layout.Set(WithLastWordsTogether(text), typeset->style);
    arrangedWidth = -1;
    ContentChanged();
}

void TextElement::Restyled() {
    TextStyle now = ForLayout(Shown().text);
    if (isStyled && now == typeset->style) return;
    typeset->style = now;
    isStyled = true;
    Refresh();
}

// Text that was set while off the page is laid out even if its box hasn't changed.
void TextElement::PanelChanged() {
    if (GetPanel() && isStyled && arrangedWidth < 0) ContentChanged();
}

// The text is aligned like the only item of a flexbox.
void TextElement::LaidOut() {
    const FlexStyle& flex = Shown().flex;
    float across = OnlyItemsPlace({}, flex, false), down = OnlyItemsPlace({}, flex, true);

    TextLayout& layout = typeset->layout;
    Rect content = ContentBox();
    float width = across > 0 ? std::min(content.width, layout.Measure(content.width).x) : content.width;
    bool isNew = std::exchange(arrangedWidth, width) != width;
    if (isNew) layout.Arrange(width);
    place = content.Position() +
            Vector2{(content.width - width) * across, (content.height - layout.Size().y) * down};
    if (!isNew) return;
    TextLaidOut event;
    event.place = place;
    event.quads = layout.Quads();
    Send(event);
}

void TextElement::Draw(Painter& painter) {
    if (!text.empty()) painter.Draw(typeset->layout, place, Shown().text.color);
}

Vector2 TextElement::MeasureText(const std::string& other, float fontSize) const {
    TextStyle style = ForLayout(WantedText());
    if (fontSize > 0) style.size = fontSize;
    TextLayout measured;
    measured.Set(other, style);
    return measured.Measure(OpenSize);
}

void TextElement::Fields(Archive& archive) {
    Element::Fields(archive);
    Set(archive, "text", this, &TextElement::SetText);
}

#include "engine/ui/TextElement.h"

#include "engine/base/Fields.h"
#include "engine/draw/Painter.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Properties.h"

#include <algorithm>

// A text's last word takes the one before it along to its line, since a word alone there looks lost.
static std::string WithLastWordsTogether(std::string text) {
    static constexpr int MinSpaces = 3;    // shorter texts are names and buttons, which may be narrow
    static constexpr size_t MaxBytes = 12; // of both words together, so that they fit anywhere
    static constexpr const char* NoBreakSpace = "\u00A0";
    if (std::ranges::count(text, ' ') < MinSpaces) return text;
    const size_t lastSpace = text.rfind(' ');
    const size_t startOfLastTwo = text.find_last_of(" \n", lastSpace - 1) + 1;
    // A text with a no-break space of its own there already says which words belong together.
    const bool hasNoBreakSpace = text.find(NoBreakSpace, startOfLastTwo) != text.npos;
    const bool areShort = text.size() - startOfLastTwo <= MaxBytes;
    if (!hasNoBreakSpace && areShort) text.replace(lastSpace, 1, NoBreakSpace);
    return text;
}

struct TextElement::Typeset {
    TextStyle style;
    TextLayout layout;
};

TextElement::TextElement(std::string t)
    : Element(&Measure), text(std::move(t)), typeset(std::make_unique<Typeset>()) {}

TextElement::~TextElement() = default;

Vector2 TextElement::Measure(void* owner, float width) {
    auto& self = *static_cast<TextElement*>(static_cast<Element*>(owner));
    return self.text.empty() ? Vector2() : self.typeset->layout.Measure(width);
}

Vector2 TextElement::TextSize() const { return typeset->layout.Size(); }

void TextElement::SetText(std::string newText) {
    if (text == newText) return;
    text = std::move(newText);
    Refresh();
}

void TextElement::Refresh() {
    typeset->layout.Set(WithLastWordsTogether(text), typeset->style);
    arrangedWidth = -1; // so that LaidOut arranges new lines
    ContentChanged();
}

void TextElement::Restyled() {
    const TextStyle style = ForLayout(ShownStyle().text);
    if (isStyled && style == typeset->style) return;
    typeset->style = style;
    isStyled = true;
    Refresh();
}

// Text that was set while off the page is laid out even if its box hasn't changed.
void TextElement::PanelChanged() {
    if (GetPanel() && isStyled && arrangedWidth < 0) ContentChanged();
}

// The text is aligned like the only item of a flexbox.
void TextElement::LaidOut() {
    const FlexStyle itemStyle; // the text itself has no style that could change its alignment
    const Vector2 alignment = OnlyItemAlignment(itemStyle, ShownStyle().flex);
    const Rect content = ContentBox();
    TextLayout& layout = typeset->layout;
    float width = content.width;
    // Unless it starts at the left, the text is only as wide as its lines, so that it can be moved.
    if (alignment.x > 0) width = std::min(width, layout.Measure(width).x);
    const bool needsNewLines = width != arrangedWidth;
    if (needsNewLines) layout.Arrange(width);
    arrangedWidth = width;

    const Vector2 freeSpace{content.width - width, content.height - layout.Size().y};
    textPosition = content.Position() + freeSpace * alignment;
    // Handlers of TextLaidOut may move letters. If the lines are the same, the letters are still where the
    // handlers have put them.
    if (needsNewLines) SendTextLaidOut();
}

void TextElement::SendTextLaidOut() {
    TextLaidOut event;
    event.position = textPosition;
    event.quads = typeset->layout.Quads();
    Send(event);
}

void TextElement::Draw(Painter& painter) {
    if (!text.empty()) painter.Draw(typeset->layout, textPosition, ShownStyle().text.color);
}

Vector2 TextElement::MeasureText(const std::string& measuredText, float fontSize) const {
    TextStyle style = ForLayout(WantedText());
    if (fontSize > 0) style.size = fontSize;
    TextLayout layout;
    layout.Set(measuredText, style);
    return layout.Measure(OpenSize);
}

void TextElement::Fields(Archive& archive) {
    Element::Fields(archive);
    Set(archive, "text", this, &TextElement::SetText);
}

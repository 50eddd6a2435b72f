#include "engine/input/TextEditor.h"

#include "engine/device/Language.h"
#include "engine/device/Screen.h"
#include "engine/draw/Painter.h"
#include "engine/input/Input.h"
#include "engine/input/KeyTaps.h"

#include <limits>

static constexpr double BlinkTime = 0.5; // seconds for which the caret is shown, and then hidden
static constexpr double DoubleClickTime = 0.5;

TextEditor::TextEditor(const Kept& field, std::function<void(const std::string&)> edited,
                       std::function<void()> lost)
    : onEdited(std::move(edited)), onKeyboardLost(std::move(lost)) {
    Input::Typed.Add(field, [this](const std::string& text) {
        if (IsTyping() && isEditable) ReplaceSelection(text);
    });
    Input::KeyPressed.Add(field, [this](const Key& key) {
        if (IsTyping()) Press(key);
    });
    Screen::Changed.Add(field, [this] { OpenKeyboard(); }); // rotating the screen closes the keyboard
}

TextEditor::~TextEditor() {
    if (IsTyping()) typingEditor = nullptr;
}

void TextEditor::BeginTyping() {
    if (typingEditor && !IsTyping()) typingEditor->onKeyboardLost();
    typingEditor = this;
    Select(caret, caret);
    OpenKeyboard();
}

void TextEditor::EndTyping() {
    if (!IsTyping()) return;
    typingEditor = nullptr;
    scrolled = {}; // scrolls back to the start
    Device::I().CloseKeyboard();
}

void TextEditor::OpenKeyboard() {
    if (IsTyping() && isEditable) Device::I().OpenKeyboard(keyboard);
}

std::string TextEditor::Text() const { return Language::FromCodePoints(letters); }

void TextEditor::SetText(const std::string& newText) {
    letters = Language::CodePoints(newText);
    scrolled = {};
    Select(letters.size(), letters.size());
    Refresh();
}

void TextEditor::Select(size_t from, size_t to) {
    anchor = LetterBegin(std::min(from, letters.size()));
    caret = LetterBegin(std::min(to, letters.size()));
    caretMovedAt = Clock::UnscaledTime();
    KeepCaretInView();
}

void TextEditor::PointAt(size_t index) {
    const double now = Clock::UnscaledTime();
    const bool isDoubleClick = index == caret && now - lastPointedAt < DoubleClickTime;
    lastPointedAt = now;
    Select(index, index);
    if (isDoubleClick) SelectWordAtCaret();
}

void TextEditor::SelectWordAtCaret() {
    const auto isInWord = [this](size_t index) { return Language::IsInWord(letters[index]); };
    size_t begin = caret, end = caret;
    while (begin > 0 && isInWord(begin - 1)) --begin;
    while (end < letters.size() && isInWord(end)) ++end;
    Select(begin, end);
}

std::string TextEditor::Selection() const {
    const size_t length = SelectionEnd() - SelectionBegin();
    return Language::FromCodePoints(std::u32string_view(letters).substr(SelectionBegin(), length));
}

void TextEditor::ReplaceSelection(const std::string& text) {
    std::u32string added = Language::CodePoints(text);
    std::erase_if(added, [&](char32_t letter) {
        if (keyboard == KeyboardKind::Email && Language::IsBlank(letter))
            return true; // some keyboards add spaces
        if (letter == U'\n') return lines == 1;
        return letter < U' '; // control characters
    });
    Replace(SelectionBegin(), SelectionEnd(), std::move(added));
}

// The length that maxLength limits: accents are characters of their own, but don't count.
static size_t LengthWithoutAccents(std::u32string_view text) {
    return text.size() - size_t(std::ranges::count_if(text, &Language::IsAccent));
}

void TextEditor::Replace(size_t from, size_t to, std::u32string newLetters) {
    const std::string previousText = Text();
    if (maxLength > 0) { // cuts off what doesn't fit
        const auto replaced = std::u32string_view(letters).substr(from, to - from);
        const size_t keptLength = LengthWithoutAccents(letters) - LengthWithoutAccents(replaced);
        while (!newLetters.empty() && keptLength + LengthWithoutAccents(newLetters) > size_t(maxLength))
            newLetters.pop_back();
    }
    letters.replace(from, to - from, newLetters);
    Refresh();
    const size_t end = from + newLetters.size();
    Select(end, end);
    if (Text() != previousText) onEdited(previousText);
}

void TextEditor::EraseTo(size_t index) {
    if (!isEditable) return;
    if (HasSelection())
        ReplaceSelection("");
    else
        Replace(std::min(caret, index), std::max(caret, index), U"");
}

size_t TextEditor::LetterBegin(size_t index) const {
    while (index > 0 && index < letters.size() && Language::IsAccent(letters[index])) --index;
    return index;
}

size_t TextEditor::Previous(size_t index) const { return index > 0 ? LetterBegin(index - 1) : 0; }

size_t TextEditor::Next(size_t index) const {
    ++index;
    while (index < letters.size() && Language::IsAccent(letters[index])) ++index;
    return std::min(index, letters.size());
}

size_t TextEditor::IndexBelowCaret(int lineCount) const {
    const Rect caretBox = layout.Caret(caret);
    const float middleOfLine = caretBox.y + (float(lineCount) + 0.5f) * LineHeight();
    return layout.IndexAt({caretBox.x, middleOfLine});
}

void TextEditor::Press(const Key& key) {
    if (key.control) {
        PressWithControl(key.name);
        return;
    }
    // With Shift, the selection grows or shrinks. Without, Left and Right first go to its ends.
    const auto moveTo = [&](size_t index) { Select(key.shift ? anchor : index, index); };
    const bool leavesSelection = HasSelection() && !key.shift;
    // In a field with a single line, or one that can't be edited, Return may end typing instead.
    const bool canBreakLine = lines > 1 && isEditable;
    if (key.name == "Left")
        moveTo(leavesSelection ? SelectionBegin() : Previous(caret));
    else if (key.name == "Right")
        moveTo(leavesSelection ? SelectionEnd() : Next(caret));
    else if (key.name == "Up")
        moveTo(IndexBelowCaret(-1));
    else if (key.name == "Down")
        moveTo(IndexBelowCaret(1));
    else if (key.name == "Home")
        moveTo(0);
    else if (key.name == "End")
        moveTo(letters.size());
    else if (key.name == "Backspace")
        EraseTo(Previous(caret));
    else if (key.name == "Delete")
        EraseTo(Next(caret));
    else if (key.name == "Return" && canBreakLine)
        ReplaceSelection("\n");
    else if (key.name == "Return" || key.name == "Escape")
        Finish(key);
}

void TextEditor::PressWithControl(const std::string& key) {
    const bool canCopy = HasSelection() && !isPassword;
    if (key == "A") {
        Select(0, letters.size());
    } else if (key == "C" && canCopy) {
        Device::I().SetClipboard(Selection());
    } else if (key == "X" && canCopy) {
        Device::I().SetClipboard(Selection());
        if (isEditable) ReplaceSelection("");
    } else if (key == "V" && isEditable) {
        ReplaceSelection(Device::I().Clipboard());
    }
}

// If the key taps something, that tap ends typing. If not, Escape ends it. Return only does so if an
// on-screen keyboard covers part of the page; without one, the field stays ready for corrections.
void TextEditor::Finish(const Key& key) {
    if (key.isHeld || KeyTaps::Tap(key.name)) return;
    if (key.name == "Escape" || Device::I().KeyboardHeight() > 0) onKeyboardLost();
}

std::string TextEditor::VisibleText() const {
    if (!isPassword) return Text();
    const std::u32string dots(letters.size(), U'•');
    return Language::FromCodePoints(dots);
}

void TextEditor::Refresh() {
    layout.Set(Literal(VisibleText()), style);
    const float lineWidth = lines > 1 ? fieldSize.x - CaretWidth() : std::numeric_limits<float>::infinity();
    layout.Arrange(lineWidth);
    KeepCaretInView();
}

void TextEditor::Arrange(Vector2 size, const TextStyle& newStyle) {
    fieldSize = size;
    style = newStyle;
    style.wraps = lines > 1;
    Refresh();
}

Vector2 TextEditor::TextPosition() const {
    if (lines > 1) return -scrolled; // the layout aligns its lines
    const float spareWidth = std::max(0.f, fieldSize.x - layout.Size().x - CaretWidth());
    float left = 0;
    if (style.align == TextAlign::Center) left = spareWidth / 2;
    if (style.align == TextAlign::Right) left = spareWidth;
    const float top = (fieldSize.y - LineHeight()) / 2;
    return Vector2{left, top} - scrolled;
}

bool TextEditor::Scroll(float movement) {
    if (lines == 1) return false;
    const float previous = scrolled.y;
    scrolled.y = std::clamp(previous + movement, 0.f, MaxScroll());
    return scrolled.y != previous;
}

namespace {

// A text that scrolls in its field, along one axis.
struct ScrollAxis {
    float scrolled; // how much of the text is hidden before the field begins
    float fieldLength, textLength;
};

// Returns the new value of `scrolled` that shows the part of the text from `begin` to `end`. It changes as
// little as possible.
float ScrollToShow(float begin, float end, const ScrollAxis& axis) {
    const float toFieldBegin = begin; // scrolls the part to the beginning of the field
    // Scrolls the part to the end of the field or, if the part is too long for the field, to the beginning.
    const float toFieldEnd = std::min(end - axis.fieldLength, toFieldBegin);
    // Anywhere between the two, the part is visible, too.
    const float closest = std::clamp(axis.scrolled, toFieldEnd, toFieldBegin);
    const float maxScroll = std::max(0.f, axis.textLength - axis.fieldLength);
    return std::clamp(closest, 0.f, maxScroll);
}

} // namespace

void TextEditor::KeepCaretInView() {
    scrolled.y = std::min(scrolled.y, MaxScroll());
    if (!IsTyping()) return;
    const Rect caretBox = layout.Caret(caret);
    // The caret's width is already taken off the field's, so here the caret begins and ends at the same x.
    const ScrollAxis across{.scrolled = scrolled.x,
                            .fieldLength = std::max(fieldSize.x - CaretWidth(), 0.f),
                            .textLength = layout.Size().x};
    scrolled.x = ScrollToShow(caretBox.x, caretBox.x, across);
    if (lines <= 1) return;
    const ScrollAxis down{.scrolled = scrolled.y, .fieldLength = fieldSize.y, .textLength = layout.Size().y};
    scrolled.y = ScrollToShow(caretBox.y, caretBox.Bottom(), down);
}

bool TextEditor::IsCaretLit() const {
    const double timeInBlink = std::fmod(Clock::UnscaledTime() - caretMovedAt, 2 * BlinkTime);
    return timeInBlink < BlinkTime;
}

void TextEditor::Draw(Painter& painter, const Rect& field, Color ink, Color selected, bool showsCaret) {
    const Vector2 textPosition = field.Position() + TextPosition();
    const float overhang = lines > 1 ? 0 : field.height; // for letters that extend past their line
    painter.PushClip({field.x, field.y - overhang, field.width, field.height + 2 * overhang});
    if (IsTyping()) DrawSelection(painter, textPosition, selected);
    if (!letters.empty()) painter.Draw(layout, textPosition, ink);
    if (IsTyping() && isEditable && showsCaret) {
        const Rect caretBox = layout.Caret(caret);
        const Vector2 position = textPosition + caretBox.Position();
        painter.Draw({.rect = {position.x, position.y, CaretWidth(), caretBox.height}, .color = ink});
    }
    painter.PopClip();
}

void TextEditor::DrawSelection(Painter& painter, Vector2 textPosition, Color color) const {
    for (const TextLayout::Line& line : layout.Lines()) {
        if (SelectionBegin() >= line.end || SelectionEnd() <= line.begin) continue;
        const Rect beginCaret = layout.Caret(std::max(SelectionBegin(), size_t(line.begin)));
        const Rect endCaret = layout.Caret(std::min(SelectionEnd(), size_t(line.end)));
        // Where a line wraps, the caret after its last character is already on the next line.
        const bool isEndOnNextLine = endCaret.y != line.box.y;
        const float endX = isEndOnNextLine ? line.box.Right() : endCaret.x;
        // In right-to-left text, the selection may end to the left of where it begins.
        const auto [left, right] = std::minmax(beginCaret.x, endX);
        painter.Draw(
            {.rect = {textPosition.x + left, textPosition.y + line.box.y, right - left, line.box.height},
             .radii = {4, 4, 4, 4},
             .color = color});
    }
}

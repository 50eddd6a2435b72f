#include "engine/input/TextEditor.h"

#include "engine/base/Clock.h"
#include "engine/device/Language.h"
#include "engine/device/Screen.h"
#include "engine/draw/Painter.h"
#include "engine/input/Input.h"
#include "engine/input/KeyTaps.h"

#include <limits>

static constexpr double BlinkTime = 0.5; // on, then off for as long
static constexpr double DoubleClickTime = 0.5;

TextEditor::TextEditor(const Kept& field, std::function<void(const std::string&)> e, std::function<void()> l)
    : edited(std::move(e)), lost(std::move(l)) {
    Input::Typed.Add(field, [this](const std::string& text) {
        if (IsTyping() && isEditable) Paste(text);
    });
    Input::KeyPressed.Add(field, [this](const Key& key) {
        if (IsTyping()) Press(key);
    });
    Screen::Changed.Add(field, [this] { OpenKeyboard(); }); // rotation closes it
}

TextEditor::~TextEditor() {
    if (IsTyping()) typing = nullptr;
}

void TextEditor::BeginTyping() {
    if (typing && !IsTyping()) typing->lost();
    typing = this;
    Select(caret, caret);
    OpenKeyboard();
}

void TextEditor::EndTyping() {
    if (!IsTyping()) return;
    typing = nullptr;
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
    anchor = Whole(std::min(from, letters.size()));
    caret = Whole(std::min(to, letters.size()));
    caretMoved = Clock::UnscaledTime();
    KeepCaretInView();
}

void TextEditor::PointAt(size_t index) {
    const double before = std::exchange(pointedAt, Clock::UnscaledTime());
    const bool isSecond = index == caret && pointedAt - before < DoubleClickTime;
    Select(index, index);
    if (!isSecond) return;
    const auto isInWord = [this](size_t at) { return Language::IsInWord(letters[at]); };
    while (anchor > 0 && isInWord(anchor - 1)) --anchor;
    while (caret < letters.size() && isInWord(caret)) ++caret;
    Select(anchor, caret);
}

std::string TextEditor::Selection() const {
    return Language::FromCodePoints(std::u32string_view(letters).substr(
        std::min(anchor, caret), std::max(anchor, caret) - std::min(anchor, caret)));
}

void TextEditor::Paste(const std::string& text) {
    std::u32string added = Language::CodePoints(text);
    std::erase_if(added, [&](char32_t letter) {
        if (keyboard == KeyboardKind::Email && Language::IsBlank(letter))
            return true; // some keyboards add them
        return letter < U' ' && (letter != U'\n' || lines == 1);
    });
    Replace(std::min(anchor, caret), std::max(anchor, caret), std::move(added));
}

void TextEditor::Replace(size_t from, size_t to, std::u32string with) {
    const std::string before = Text();
    auto length = [](std::u32string_view text) {
        return text.size() - size_t(std::ranges::count_if(text, &Language::IsAccent));
    };
    size_t others = length(letters) - length(std::u32string_view(letters).substr(from, to - from));
    while (maxLength > 0 && !with.empty() && others + length(with) > size_t(maxLength)) with.pop_back();
    letters.replace(from, to - from, with);
    Refresh();
    Select(from + with.size(), from + with.size());
    if (Text() != before) edited(before);
}

size_t TextEditor::Whole(size_t index) const {
    while (index > 0 && index < letters.size() && Language::IsAccent(letters[index])) --index;
    return index;
}

size_t TextEditor::Next(size_t index, int step) const {
    if (step < 0) return index > 0 ? Whole(index - 1) : 0;
    do ++index;
    while (index < letters.size() && Language::IsAccent(letters[index]));
    return std::min(index, letters.size());
}

void TextEditor::Press(const Key& key) {
    auto move = [&](size_t to) { Select(key.shift ? anchor : to, to); };
    auto isSelected = anchor != caret;
    auto fromCaret = [&](float linesDown) {
        Rect at = layout.Caret(caret);
        return layout.IndexAt({at.x, at.y + (linesDown + 0.5f) * LineHeight()});
    };
    auto erase = [&](size_t to) {
        if (!isEditable) return;
        if (isSelected)
            Paste("");
        else
            Replace(std::min(caret, to), std::max(caret, to), U"");
    };
    if (key.control) {
        if (key.name == "A") Select(0, letters.size());
        if ((key.name == "C" || key.name == "X") && isSelected && !isPassword) {
            Device::I().SetClipboard(Selection());
            if (key.name == "X" && isEditable) Paste("");
        }
        if (key.name == "V" && isEditable) Paste(Device::I().Clipboard());
        return;
    }
    if (key.name == "Left")
        move(isSelected && !key.shift ? std::min(anchor, caret) : Next(caret, -1));
    else if (key.name == "Right")
        move(isSelected && !key.shift ? std::max(anchor, caret) : Next(caret, 1));
    else if (key.name == "Up")
        move(fromCaret(-1));
    else if (key.name == "Down")
        move(fromCaret(1));
    else if (key.name == "Home")
        move(0);
    else if (key.name == "End")
        move(letters.size());
    else if (key.name == "Backspace")
        erase(Next(caret, -1));
    else if (key.name == "Delete")
        erase(Next(caret, 1));
    else if (key.name == "Return" && lines > 1 && isEditable)
        Paste("\n");
    else if (key.name == "Return" || key.name == "Escape")
        Finish(key);
}

// If the key taps something, that closes the keyboard once the finger lifts. Otherwise, Return closes a
// keyboard that covers the page; if none does, the field stays ready for corrections.
void TextEditor::Finish(const Key& key) {
    if (key.isHeld || KeyTaps::Tap(key.name)) return;
    if (key.name == "Escape" || Device::I().KeyboardHeight() > 0) lost();
}

void TextEditor::Refresh() {
    layout.Set(Literal(isPassword ? Language::FromCodePoints(std::u32string(letters.size(), U'•')) : Text()),
               style);
    layout.Arrange(lines > 1 ? room.x - CaretWidth() : std::numeric_limits<float>::infinity());
    KeepCaretInView();
}

void TextEditor::Arrange(Vector2 newSize, const TextStyle& wanted) {
    room = newSize;
    style = wanted;
    style.wraps = lines > 1;
    Refresh();
}

Vector2 TextEditor::Place() const {
    if (lines > 1) return -scrolled; // the layout aligns its lines
    const float free = std::max(0.f, room.x - layout.Size().x - CaretWidth());
    const float left = style.align == TextAlign::Center  ? free / 2
                       : style.align == TextAlign::Right ? free
                                                         : 0;
    return Vector2{left, (room.y - LineHeight()) / 2} - scrolled;
}

bool TextEditor::Scroll(float way) {
    if (lines == 1) return false;
    const float before = scrolled.y;
    scrolled.y = std::clamp(before + way, 0.f, Range());
    return scrolled.y != before;
}

void TextEditor::KeepCaretInView() {
    scrolled.y = std::min(scrolled.y, Range());
    if (!IsTyping()) return;
    auto keep = [](float& scroll, float begin, float end, float space, float size) {
        scroll = std::clamp(scroll, std::min(end - space, begin), begin);
        scroll = std::clamp(scroll, 0.f, std::max(0.f, size - space));
    };
    const Rect at = layout.Caret(caret);
    keep(scrolled.x, at.x, at.x, std::max(room.x - CaretWidth(), 0.f), layout.Size().x);
    if (lines > 1) keep(scrolled.y, at.y, at.Bottom(), room.y, layout.Size().y);
}

bool TextEditor::IsCaretLit() const {
    return std::fmod(Clock::UnscaledTime() - caretMoved, 2 * BlinkTime) < BlinkTime;
}

void TextEditor::Draw(Painter& painter, const Rect& box, Color ink, Color selected, bool showsCaret) {
    const Vector2 place = box.Position() + Place();
    const float overhang = lines > 1 ? 0 : box.height; // for letters that extend past their line
    painter.PushClip({box.x, box.y - overhang, box.width, box.height + 2 * overhang});
    if (IsTyping()) {
        auto [from, to] = std::minmax(anchor, caret);
        for (const TextLayout::Line& line : layout.Lines()) {
            if (from >= line.end || to <= line.begin) continue;
            const float begin = layout.Caret(std::max(from, size_t(line.begin))).x;
            const Rect last = layout.Caret(std::min(to, size_t(line.end))); // may be on the next line
            const auto [left, right] = std::minmax(begin, last.y == line.box.y ? last.x : line.box.Right());
            painter.Draw({.rect = {place.x + left, place.y + line.box.y, right - left, line.box.height},
                          .radii = {4, 4, 4, 4},
                          .color = selected});
        }
    }
    if (!letters.empty()) painter.Draw(layout, place, ink);
    if (IsTyping() && isEditable && showsCaret) {
        const Rect at = layout.Caret(caret);
        painter.Draw({.rect = {place.x + at.x, place.y + at.y, CaretWidth(), at.height}, .color = ink});
    }
    painter.PopClip();
}

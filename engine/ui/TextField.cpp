#include "engine/ui/TextField.h"

#include "engine/base/Clock.h"
#include "engine/device/Language.h"
#include "engine/device/Screen.h"
#include "engine/draw/Painter.h"
#include "engine/input/Input.h"
#include "engine/ui/LayoutTemplate.h"

CONTROL(TextField)

static constexpr float CaretWidth = 2;
static constexpr double BlinkTime = 0.5; // on, and off
static constexpr float Slack = 4;        // a finger that moves less only places the caret

TextField::TextField() : Element(&Measure) {
    AddClass(ClassName);
    SetFocusable(true);
    Input::Typed.Add(*this, [this](const std::string& text) {
        if (HasFocus() && editable) Paste(text);
    });
    Input::KeyPressed.Add(*this, [this](const Key& key) {
        if (HasFocus()) Press(key);
    });
    Screen::Changed.Add(*this, [this] { OpenKeyboard(); }); // turning the device has closed it
    On<FocusIn>({}, [this](FocusIn&) {
        blinks = true;
        PlaceCaret(caret);
        OpenKeyboard();
    });
    On<FocusOut>({}, [this](FocusOut&) {
        KeepCaretInView();
        Device::I().CloseKeyboard();
    });
    On<Click>({}, [this](Click&) { OpenKeyboard(); }); // somebody may have closed it
    On<PointerDown>({}, [this](PointerDown& event) {
        finger = event.pointer;
        pressedAt = event.position;
        PlaceCaret(IndexAt(event.position));
    });
    On<PointerMove>({}, [this](PointerMove& event) {
        if (event.pointer == finger) Drag(event);
    });
    On<PointerUp>({}, [this](PointerUp&) { finger = -1; });
    On<PointerCancel>({}, [this](PointerCancel&) { finger = -1; });
    On<PointerLeave>({}, [this](PointerLeave& event) {
        if (!HoldsPointer(event.pointer)) finger = -1;
    });
}

void TextField::OpenKeyboard() {
    if (HasFocus() && editable) Device::I().OpenKeyboard(keyboard);
}

// Along the text a finger selects. What lies around the field may scroll across.
void TextField::Drag(PointerMove& event) {
    if (!HoldsPointer(finger)) {
        Vector2 way = event.position - pressedAt;
        if (std::abs(way.x) < Slack || std::abs(way.x) < std::abs(way.y)) return;
        Focus();
        CapturePointer(finger);
    }
    Select(anchor, IndexAt(event.position));
}

std::string TextField::Text() const { return Language::FromCodePoints(letters); }

void TextField::SetText(const std::string& now) {
    std::string before = Text();
    SetTextWithoutEvent(now);
    TellChange(before, [this] { return Text(); });
}

void TextField::SetTextWithoutEvent(const std::string& now) {
    letters = Language::CodePoints(now);
    Select(letters.size(), letters.size());
    Refresh();
}

void TextField::Select(size_t from, size_t to) {
    anchor = Whole(std::min(from, letters.size()));
    caret = Whole(std::min(to, letters.size()));
    caretMoved = Clock::UnscaledTime();
    KeepCaretInView();
}

std::string TextField::Selection() const {
    return Language::FromCodePoints(std::u32string_view(letters).substr(
        std::min(anchor, caret), std::max(anchor, caret) - std::min(anchor, caret)));
}

void TextField::Paste(const std::string& text) {
    std::u32string added = Language::CodePoints(text);
    std::erase_if(added, [&](char32_t letter) { return letter < U' ' && (letter != U'\n' || lines == 1); });
    Replace(std::min(anchor, caret), std::max(anchor, caret), std::move(added));
}

void TextField::Replace(size_t from, size_t to, std::u32string with) {
    std::string before = Text();
    auto length = [](std::u32string_view text) {
        return text.size() - size_t(std::ranges::count_if(text, &Language::IsAccent));
    };
    size_t others = length(letters) - length(std::u32string_view(letters).substr(from, to - from));
    while (maxLength > 0 && !with.empty() && others + length(with) > size_t(maxLength)) with.pop_back();
    letters.replace(from, to - from, with);
    Refresh();
    PlaceCaret(from + with.size());
    TellChange(before, [this] { return Text(); });
}

size_t TextField::Whole(size_t index) const {
    while (index > 0 && index < letters.size() && Language::IsAccent(letters[index])) --index;
    return index;
}

size_t TextField::Next(size_t index, int step) const {
    if (step < 0) return index > 0 ? Whole(index - 1) : 0;
    do ++index;
    while (index < letters.size() && Language::IsAccent(letters[index]));
    return std::min(index, letters.size());
}

void TextField::Press(const Key& key) {
    auto move = [&](size_t to) { Select(key.shift ? anchor : to, to); };
    auto isSelected = anchor != caret;
    auto fromCaret = [&](float linesDown) {
        Rect at = layout.Caret(caret);
        return layout.IndexAt({at.x, at.y + (linesDown + 0.5f) * LineHeight()});
    };
    auto erase = [&](size_t to) {
        if (!editable) return;
        if (isSelected)
            Paste("");
        else
            Replace(std::min(caret, to), std::max(caret, to), U"");
    };
    if (key.control) {
        if (key.name == "A") Select(0, letters.size());
        if ((key.name == "C" || key.name == "X") && isSelected && !password) {
            Device::I().SetClipboard(Selection());
            if (key.name == "X" && editable) Paste("");
        }
        if (key.name == "V" && editable) Paste(Device::I().Clipboard());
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
    else if (key.name == "Return" && lines > 1 && editable)
        Paste("\n");
    else if (key.name == "Return" || key.name == "Escape")
        Blur();
}

void TextField::SetPassword(bool on) {
    password = on;
    Refresh();
}

void TextField::SetLines(int shown) {
    lines = shown;
    Refresh();
    ContentChanged();
}

void TextField::Refresh() {
    const TextLook& look = Shown().text;
    std::string shown = password ? Language::FromCodePoints(std::u32string(letters.size(), U'•')) : Text();
    layout.Set(Literal(shown),
               {.size = look.fontSize, .bold = look.weight == FontWeight::Bold, .wraps = lines > 1});
    Arrange();
}

void TextField::Arrange() {
    layout.Arrange(lines > 1 ? ContentBox().width - CaretWidth : OpenSize);
    KeepCaretInView();
}

// Its text does not change its size.
Vector2 TextField::Measure(void* owner, float) {
    auto& self = *static_cast<TextField*>(static_cast<Element*>(owner));
    return {self.LineHeight() * 8, self.LineHeight() * float(self.lines)};
}

Vector2 TextField::TextPlace() const {
    Rect box = ContentBox();
    float free = std::max(0.f, box.width - layout.Size().x - CaretWidth);
    TextAlign align = Shown().text.align;
    float left = align == TextAlign::Center ? free / 2 : align == TextAlign::Right ? free : 0;
    float above = lines > 1 ? 0 : (box.height - LineHeight()) / 2;
    return box.Position() + Vector2{left, above} - scrolled;
}

size_t TextField::IndexAt(Vector2 inPanel) const { return layout.IndexAt(FromPanel(inPanel) - TextPlace()); }

void TextField::KeepCaretInView() {
    if (!HasFocus()) { // a long text shows its beginning
        scrolled = {};
        return;
    }
    auto keep = [](float& scroll, float begin, float end, float room, float size) {
        scroll = std::clamp(scroll, std::min(end - room, begin), begin);
        scroll = std::clamp(scroll, 0.f, std::max(0.f, size - room));
    };
    Rect at = layout.Caret(caret), box = ContentBox();
    keep(scrolled.x, at.x, at.x, std::max(box.width - CaretWidth, 0.f), layout.Size().x);
    if (lines > 1) keep(scrolled.y, at.y, at.Bottom(), box.height, layout.Size().y);
}

bool TextField::ShowsCaret() {
    if (HasClass(TransparentCursorClass)) return blinks = false;
    return !blinks || std::fmod(Clock::UnscaledTime() - caretMoved, 2 * BlinkTime) < BlinkTime;
}

void TextField::Draw(Painter& painter) {
    Rect box = ContentBox();
    Vector2 place = TextPlace();
    painter.PushClip(lines > 1 ? box : Rect{box.x, 0, box.width, Box().height});
    if (HasFocus()) {
        auto [from, to] = std::minmax(anchor, caret);
        for (const TextLayout::Line& line : layout.Lines()) {
            if (from >= line.end || to <= line.begin) continue;
            float begin = layout.Caret(std::max(from, size_t(line.begin))).x;
            Rect last = layout.Caret(std::min(to, size_t(line.end))); // or the next line's first
            float end = last.y == line.box.y ? last.x : line.box.Right();
            painter.Draw({.rect = {place.x + begin, place.y + line.box.y, end - begin, line.box.height},
                          .radii = {4, 4, 4, 4},
                          .color = Shown().borderColor.left.WithAlpha(0.3f)});
        }
    }
    if (!letters.empty()) painter.Draw(layout, place, Shown().text.color);
    if (HasFocus() && editable && ShowsCaret()) {
        Rect at = layout.Caret(caret);
        painter.Draw(
            {.rect = {place.x + at.x, place.y + at.y, CaretWidth, at.height}, .color = Shown().text.color});
    }
    painter.PopClip();
}

void TextField::Fields(Archive& archive) {
    Element::Fields(archive);
    Set(archive, "text", this, &TextField::SetTextWithoutEvent);
    Set(archive, "editable", this, &TextField::SetEditable);
    Set(archive, "focusable", this, &TextField::SetFocusable);
    Set(archive, "maxLength", this, &TextField::SetMaxLength);
    Set(archive, "password", this, &TextField::SetPassword);
    Set(archive, "keyboard", this, &TextField::SetKeyboard);
    Set(archive, "lines", this, &TextField::SetLines);
}

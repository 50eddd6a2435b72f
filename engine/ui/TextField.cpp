#include "engine/ui/TextField.h"

#include "engine/device/Device.h"
#include "engine/device/Language.h"
#include "engine/draw/Painter.h"
#include "engine/input/Input.h"
#include "engine/ui/LayoutTemplate.h"

CONTROL(TextField)

static constexpr float CaretWidth = 2;

TextField::TextField() : Element(&Measure) {
    AddClass(ClassName);
    SetFocusable(true);
    Input::Typed.Add(*this, [this](const std::string& text) {
        if (HasFocus() && editable) Paste(text);
    });
    Input::KeyPressed.Add(*this, [this](const Key& key) {
        if (HasFocus()) Press(key);
    });
    On<FocusIn>({}, [](FocusIn&) { Device::I().OpenKeyboard(); });
    On<FocusOut>({}, [](FocusOut&) { Device::I().CloseKeyboard(); });
    On<PointerDown>({}, [this](PointerDown& event) {
        CapturePointer(event.pointer);
        PlaceCaret(IndexAt(event.position));
    });
    On<PointerMove>({}, [this](PointerMove& event) {
        if (HoldsPointer(event.pointer)) Select(anchor, IndexAt(event.position));
    });
}

std::string TextField::Text() const { return Language::FromCodePoints(letters); }

void TextField::SetText(const std::string& now) {
    std::string before = Text();
    SetTextWithoutEvent(now);
    Announce(before);
}

void TextField::SetTextWithoutEvent(const std::string& now) {
    letters = Language::CodePoints(now);
    Select(letters.size(), letters.size());
    Refresh();
}

// A change that a handler makes in turn is reported when that handler has returned.
void TextField::Announce(const std::string& before) {
    if (isAnnouncing) return;
    isAnnouncing = true;
    for (std::string from = before, to = Text(); from != to; from = to, to = Text()) {
        ValueChanged<std::string> event;
        event.before = from;
        event.now = to;
        Send(event);
    }
    isAnnouncing = false;
}

void TextField::Select(size_t from, size_t to) {
    anchor = std::min(from, letters.size());
    caret = std::min(to, letters.size());
    KeepCaretInView();
}

std::string TextField::Selection() const {
    return Language::FromCodePoints(std::u32string_view(letters).substr(
        std::min(anchor, caret), std::max(anchor, caret) - std::min(anchor, caret)));
}

void TextField::Paste(const std::string& text) {
    std::u32string added = Language::CodePoints(text);
    std::erase_if(added, [](char32_t letter) { return letter < U' '; }); // it is one line
    Replace(std::min(anchor, caret), std::max(anchor, caret), std::move(added));
}

void TextField::Replace(size_t from, size_t to, std::u32string with) {
    std::string before = Text();
    if (maxLength > 0) {
        size_t room = size_t(maxLength) - std::min(size_t(maxLength), letters.size() - (to - from));
        with.resize(std::min(with.size(), room));
    }
    letters.replace(from, to - from, with);
    Refresh();
    PlaceCaret(from + with.size());
    Announce(before);
}

size_t TextField::Next(size_t index, int step) const {
    do {
        if (step < 0 ? index == 0 : index >= letters.size()) break;
        index += size_t(step);
    } while (index < letters.size() && Language::IsAccent(letters[index]));
    return index;
}

void TextField::Press(const Key& key) {
    auto move = [&](size_t to) { Select(key.shift ? anchor : to, to); };
    auto isSelected = anchor != caret;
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
    else if (key.name == "Home")
        move(0);
    else if (key.name == "End")
        move(letters.size());
    else if (key.name == "Backspace")
        erase(Next(caret, -1));
    else if (key.name == "Delete")
        erase(Next(caret, 1));
    else if (key.name == "Return" || key.name == "Escape")
        Blur();
}

void TextField::SetPassword(bool on) {
    password = on;
    Refresh();
}

void TextField::Refresh() {
    const TextLook& look = Shown().text;
    std::string shown = password ? Language::FromCodePoints(std::u32string(letters.size(), U'•')) : Text();
    layout.Set(Literal(shown),
               {.size = look.fontSize, .bold = look.weight == FontWeight::Bold, .wraps = false});
    layout.Arrange(OpenSize);
    KeepCaretInView();
}

// Its text does not change its size.
Vector2 TextField::Measure(void* owner, float) {
    float size = static_cast<TextField*>(static_cast<Element*>(owner))->Shown().text.fontSize;
    return {size * 10, size * TextLayout::LineHeight};
}

size_t TextField::IndexAt(Vector2 inPanel) const {
    return layout.IndexAt(FromPanel(inPanel) - ContentBox().Position() + Vector2{scrolled, 0});
}

void TextField::KeepCaretInView() {
    float at = layout.Caret(caret).x, width = ContentBox().width - CaretWidth;
    scrolled = std::clamp(scrolled, at - std::max(width, 0.f), at);
    scrolled = std::clamp(scrolled, 0.f, std::max(0.f, layout.Size().x - width));
}

void TextField::Draw(Painter& painter) {
    Rect box = ContentBox();
    float height = Shown().text.fontSize * TextLayout::LineHeight;
    Vector2 corner{box.x - scrolled, box.y + (box.height - height) / 2};
    painter.PushClip({box.x, 0, box.width, Box().height});
    if (HasFocus() && anchor != caret) {
        float from = layout.Caret(std::min(anchor, caret)).x, to = layout.Caret(std::max(anchor, caret)).x;
        painter.Draw({.rect = {corner.x + from, corner.y, to - from, height},
                      .radii = {4, 4, 4, 4},
                      .color = Shown().borderColor.left.WithAlpha(0.3f)});
    }
    if (!letters.empty()) painter.Draw(layout, corner, Shown().text.color);
    if (HasFocus() && editable && !HasClass(TransparentCursorClass))
        painter.Draw({.rect = {corner.x + layout.Caret(caret).x, corner.y, CaretWidth, height},
                      .color = Shown().text.color});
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
}

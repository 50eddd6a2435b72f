#include "engine/ui/TextField.h"

#include "engine/draw/Painter.h"
#include "engine/input/Input.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Properties.h"

CONTROL(TextField)

// How far a finger or the mouse may slip and still just place the caret, in points.
static float SlipOn(const Panel& page) {
    constexpr float mouse = 4;
    return Input::HasTouchScreen() ? Input::LongestSlip() / page.PixelsPerPoint() : mouse;
}

TextField::TextField()
    : Element(&Measure),
      editor(*this, [this](const std::string& before) { TextChanged(before); }, [this] { Blur(); }) {
    AddClass(ClassName);
    SetFocusable(true);
    On<FocusIn>({}, [this](FocusIn&) {
        blinks = true;
        editor.BeginTyping();
        LooksDifferent();
    });
    On<FocusOut>({}, [this](FocusOut&) {
        editor.EndTyping();
        LooksDifferent();
    });
    On<Click>({}, [this](Click&) { editor.OpenKeyboard(); }); // the keyboard may have been closed
    On<PointerDown>({}, [this](PointerDown& event) {
        finger = event.pointer;
        pressedAt = event.position;
        editor.PointAt(IndexAt(event.position));
    });
    On<PointerMove>({}, [this](PointerMove& event) {
        if (event.pointer == finger) Drag(event);
    });
    On<Wheel>({}, [this](Wheel& event) {
        if (!editor.Scroll(event.way.y)) return;
        LooksDifferent();
        event.Stop();
    });
    On<PointerUp>({}, [this](PointerUp&) { finger = -1; });
    On<PointerCancel>({}, [this](PointerCancel&) { finger = -1; });
    On<PointerLeave>({}, [this](PointerLeave& event) {
        if (!HoldsPointer(event.pointer)) finger = -1;
    });
}

// Dragging along the text selects. Dragging across it may scroll the list around the field.
void TextField::Drag(PointerMove& event) {
    if (!HoldsPointer(finger)) {
        Vector2 way = event.position - pressedAt;
        if (std::abs(way.x) < SlipOn(*GetPanel()) || std::abs(way.x) < std::abs(way.y)) return;
        Focus();
        CapturePointer(finger);
        Pointers::Drags(finger);
    }
    editor.SelectTo(IndexAt(event.position));
}

void TextField::SetText(const std::string& newText) {
    const std::string before = Text();
    editor.SetText(newText);
    TextChanged(before);
}

void TextField::SetTextWithoutEvent(const std::string& newText) {
    editor.SetText(newText);
    LooksDifferent();
}

void TextField::TextChanged(const std::string& before) {
    LooksDifferent();
    RaiseValueChanged(before, [this] { return Text(); });
}

void TextField::SetPassword(bool on) {
    editor.isPassword = on;
    Arrange();
}

void TextField::SetLines(int shown) {
    editor.lines = shown;
    Arrange();
    ContentChanged();
}

void TextField::Arrange() {
    editor.Arrange(ContentBox().Size(), ForLayout(Shown().text));
    LooksDifferent();
}

void TextField::LooksDifferent() {
    if (auto panel = GetPanel()) panel->Changed();
}

// Typing doesn't change the size of the field.
Vector2 TextField::Measure(void* owner, float) {
    auto& self = *static_cast<TextField*>(static_cast<Element*>(owner));
    const float line = self.Shown().text.fontSize * TextLayout::LineHeight;
    return {line * 8, line * float(self.editor.lines)};
}

size_t TextField::IndexAt(Vector2 inPanel) const {
    return editor.IndexAt(FromPanel(inPanel) - ContentBox().Position());
}

bool TextField::ShowsCaret() {
    if (HasClass(TransparentCursorClass)) return blinks = false;
    return !blinks || editor.IsCaretLit();
}

void TextField::Draw(Painter& painter) {
    if (HasFocus()) LooksDifferent(); // the caret blinks
    editor.Draw(painter, ContentBox(), Shown().text.color, Shown().borderColor.left.WithAlpha(0.3f),
                ShowsCaret());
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

#include "engine/ui/TextField.h"

#include "engine/draw/Painter.h"
#include "engine/input/Input.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Properties.h"

CONTROL(TextField)

// How far a finger or the mouse may slip and still just place the caret, in points.
static float MaxSlipOn(const Panel& page) {
    constexpr float MaxMouseSlip = 4;
    return Input::HasTouchScreen() ? Input::MaxSlip() / page.PixelsPerPoint() : MaxMouseSlip;
}

TextField::TextField()
    : Element(&Measure),
      editor(*this, [this](const std::string& before) { TextChanged(before); }, [this] { Blur(); }) {
    AddClass(ClassName);
    SetFocusable(true);
    On<FocusIn>({}, [this](FocusIn&) {
        blinksByItself = true;
        editor.BeginTyping();
        RequestRedraw();
    });
    On<FocusOut>({}, [this](FocusOut&) {
        editor.EndTyping();
        RequestRedraw();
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
        if (!editor.Scroll(event.movement.y)) return;
        RequestRedraw();
        event.Stop();
    });
    On<PointerUp>({}, [this](PointerUp&) { finger.reset(); });
    On<PointerCancel>({}, [this](PointerCancel&) { finger.reset(); });
    On<PointerLeave>({}, [this](PointerLeave& event) {
        if (!HoldsPointer(event.pointer)) finger.reset();
    });
}

// Dragging along the text selects. Dragging across it may scroll the list around the field.
void TextField::Drag(PointerMove& event) {
    if (!HoldsPointer(event.pointer)) {
        if (!IsDragAlongText(event.position)) return;
        Focus();
        // The list around the field may have scrolled to show it, and taken the finger.
        if (finger) {
            CapturePointer(event.pointer);
            Pointers::MarkAsDragging(event.pointer);
        }
    }
    editor.SelectTo(IndexAt(event.position));
}

bool TextField::IsDragAlongText(Vector2 position) const {
    const Vector2 movement = position - pressedAt;
    const float along = std::abs(movement.x), across = std::abs(movement.y);
    return along >= MaxSlipOn(*GetPanel()) && along >= across;
}

void TextField::SetText(const std::string& newText) {
    const std::string before = Text();
    editor.SetText(newText);
    TextChanged(before);
}

void TextField::SetTextWithoutEvent(const std::string& newText) {
    editor.SetText(newText);
    RequestRedraw();
}

void TextField::TextChanged(const std::string& before) {
    RequestRedraw();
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
    editor.Arrange(ContentBox().Size(), ForLayout(ShownStyle().text));
    RequestRedraw();
}

void TextField::RequestRedraw() {
    if (auto panel = GetPanel()) panel->RequestRedraw();
}

// Typing doesn't change the size of the field.
Vector2 TextField::Measure(void* owner, float) {
    auto& self = *static_cast<TextField*>(static_cast<Element*>(owner));
    const float lineHeight = self.ShownStyle().text.fontSize * TextLayout::LineHeight;
    const float defaultWidth = lineHeight * 8;
    return {defaultWidth, lineHeight * float(self.editor.lines)};
}

size_t TextField::IndexAt(Vector2 inPanel) const {
    return editor.IndexAt(FromPanel(inPanel) - ContentBox().Position());
}

void TextField::Draw(Painter& painter) {
    if (HasFocus()) RequestRedraw(); // the caret blinks
    const bool isCaretHidden = HasClass(TransparentCursorClass);
    // Code that hides the caret makes it blink by adding and removing the class. So the field stops doing
    // that itself, even while the class is removed.
    if (isCaretHidden) blinksByItself = false;
    const bool showsCaret = !isCaretHidden && (!blinksByItself || editor.IsCaretLit());
    const Color selectionColor = ShownStyle().borderColor.left.WithAlpha(0.3f);
    editor.Draw(painter, ContentBox(), ShownStyle().text.color, selectionColor, showsCaret);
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

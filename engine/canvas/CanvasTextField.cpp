#include "engine/canvas/CanvasTextField.h"

#include "engine/draw/Painter.h"
#include "engine/input/Input.h"
#include "engine/scene/NotCopied.h"

COMPONENT(CanvasTextField)

// Draws the typed text over the field's own image.
class CanvasTextField::Inside : public Renderer, public NotCopied {
public:
    explicit Inside(CanvasTextField& f) : field(&f) {}

private:
    Rect OwnBounds() const override { return field ? field->Room() : Rect{}; }
    void Draw(Painter& painter) override {
        if (!field) return;
        const Rect room = field->Room();
        field->editor.Arrange(room.Size(), field->style);
        if (field->Text().empty()) {
            TextLayout layout;
            layout.Set(field->hint, field->style);
            layout.Arrange(room.width);
            const float above = field->editor.lines > 1 ? 0 : (room.height - layout.Size().y) / 2;
            painter.Draw(layout, {room.x, room.y + above}, field->color.WithAlpha(field->color.a * 0.5f));
        }
        field->editor.Draw(painter, room, field->color, field->color.WithAlpha(0.25f),
                           field->editor.IsCaretLit());
    }
    Ref<CanvasTextField> field;
};

CanvasTextField::CanvasTextField()
    : editor(*this, [this](const std::string&) { Changed(Text()); }, [this] { Blur(); }) {
    Input::KeyPressed.Add(*this, [this](const Key& key) {
        if (key.name == "Tab") Blur();
    });
}

void CanvasTextField::Fields(Archive& archive) {
    CanvasControl::Fields(archive);
    std::string text = Text();
    archive("text", text);
    SetTextWithoutEvent(text);
    archive("hint", hint);
    archive("fontSize", style.size);
    archive("bold", style.bold);
    archive("align", style.align);
    EACH_FIELD(archive, color, padding);
    archive("editable", editor.isEditable);
    archive("maxLength", editor.maxLength);
    archive("password", editor.isPassword);
    archive("lines", editor.lines);
    archive("keyboard", editor.keyboard);
}

void CanvasTextField::Created() { GetObject()->Add<Inside>(*this); }

void CanvasTextField::SetText(const std::string& newText) {
    if (Text() == newText) return;
    SetTextWithoutEvent(newText);
    Changed(newText);
}

void CanvasTextField::Focus() {
    if (!IsInteractable()) return;
    if (IsFocused()) return editor.OpenKeyboard(); // the user may have closed it
    editor.BeginTyping();
    Selected(Text());
}

void CanvasTextField::Blur() {
    if (!IsFocused()) return;
    editor.EndTyping();
    Deselected(Text());
}

// A tap outside the field removes the focus; scrolling doesn't.
void CanvasTextField::Frame() {
    const int own = std::exchange(pressedBy, -1);
    if (!IsFocused()) return;
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase == TouchPhase::Began) {
            beside = touch.finger == own ? -1 : touch.finger;
            besideAt = touch.position;
        } else if (touch.phase == TouchPhase::Ended && touch.finger == std::exchange(beside, -1) &&
                   !Input::HasMoved(besideAt, touch.position)) {
            return Blur();
        }
    }
}

Rect CanvasTextField::Room() const {
    const Rect all = CanvasRect::PaintedBoundsOf(*GetObject());
    return {all.x + padding.left, all.y + padding.top, all.width - padding.left - padding.right,
            all.height - padding.top - padding.bottom};
}

size_t CanvasTextField::IndexAt(const WorldPointer& pointer) const {
    const Vector2 at = GetObject()->ToLocal(pointer.world);
    return editor.IndexAt(Vector2{at.x, -at.y} - Room().Position());
}

void CanvasTextField::PointerDown(const WorldPointer& pointer) {
    pressedBy = pointer.id;
    editor.PointAt(IndexAt(pointer));
}

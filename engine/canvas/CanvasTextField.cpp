#include "engine/canvas/CanvasTextField.h"

#include "engine/draw/Painter.h"
#include "engine/input/Input.h"
#include "engine/scene/NotCopied.h"

COMPONENT(CanvasTextField)

// Draws the typed text over the field's own image.
class CanvasTextField::TypedText : public Renderer, public NotCopied {
public:
    explicit TypedText(CanvasTextField& f) : field(&f) {}

private:
    Rect OwnBounds() const override { return field ? field->TextBounds() : Rect{}; }
    void Draw(Painter& painter) override {
        if (!field) return;
        const Rect bounds = field->TextBounds();
        field->editor.Arrange(bounds.Size(), field->style);
        if (field->Text().empty()) DrawHint(painter, bounds);
        const Color selectionColor = field->color.WithAlpha(0.25f);
        field->editor.Draw(painter, bounds, field->color, selectionColor, field->editor.IsCaretLit());
    }
    void DrawHint(Painter& painter, const Rect& bounds) const {
        TextLayout layout;
        layout.Set(field->hint, field->style);
        layout.Arrange(bounds.width);
        const bool isMultiline = field->editor.lines > 1;
        const float above = isMultiline ? 0 : (bounds.height - layout.Size().y) / 2;
        painter.Draw(layout, {bounds.x, bounds.y + above}, field->color.WithAlpha(field->color.a * 0.5f));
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

void CanvasTextField::Created() { GetObject()->Add<TypedText>(*this); }

void CanvasTextField::SetText(const std::string& newText) {
    if (Text() == newText) return;
    SetTextWithoutEvent(newText);
    Changed(newText);
}

void CanvasTextField::Focus() {
    if (!IsInteractable()) return;
    if (IsFocused()) {
        editor.OpenKeyboard(); // the user may have closed it
        return;
    }
    editor.BeginTyping();
    Focused(Text());
}

void CanvasTextField::Blur() {
    if (!IsFocused()) return;
    editor.EndTyping();
    Blurred(Text());
}

// A tap outside the field removes the focus; scrolling doesn't.
void CanvasTextField::Frame() {
    const std::optional<int> insideFinger = std::exchange(newInsideFinger, std::nullopt);
    if (!IsFocused()) return;
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase == TouchPhase::Began) {
            outsideFinger.reset(); // only the latest finger counts
            const bool isOutside = touch.finger != insideFinger;
            if (isOutside) outsideFinger = OutsideFinger{touch.finger, touch.position};
        }
        const bool isOutsideFinger = outsideFinger && outsideFinger->id == touch.finger;
        const bool hasLiftedOutside = isOutsideFinger && touch.phase == TouchPhase::Ended;
        if (!hasLiftedOutside) continue;
        const bool isTap = !Input::HasMoved(outsideFinger->start, touch.position);
        outsideFinger.reset();
        if (isTap) {
            Blur();
            return;
        }
    }
}

Rect CanvasTextField::TextBounds() const {
    const Rect bounds = CanvasRect::PaintedBoundsOf(*GetObject());
    return {bounds.x + padding.left, bounds.y + padding.top, bounds.width - padding.left - padding.right,
            bounds.height - padding.top - padding.bottom};
}

size_t CanvasTextField::IndexAt(const WorldPointer& pointer) const {
    const Vector2 point = GetObject()->ToLocal(pointer.world);
    return editor.IndexAt(Vector2{point.x, -point.y} - TextBounds().Position());
}

void CanvasTextField::PointerDown(const WorldPointer& pointer) {
    newInsideFinger = pointer.id;
    editor.PointAt(IndexAt(pointer));
}

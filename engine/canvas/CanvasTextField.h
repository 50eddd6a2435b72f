// CanvasTextField: a text field on a canvas. Only one field has the focus at a time, across all canvases and
// pages.
//
//     <Object name="Name">
//         <CanvasRect size="500 90"/> <CanvasImage sprite="…"/>
//         <CanvasTextField hint="Your name" fontSize="40" color="#221750" padding="24 0 24 0"/>
//     </Object>
#pragma once

#include "engine/canvas/CanvasControl.h"
#include "engine/input/TextEditor.h"

#include <optional>

class CanvasTextField : public CanvasControl, public DragHandler {
public:
    CanvasTextField();

    TextStyle style{.size = 40};
    Color color{0, 0, 0, 1};
    std::string hint;     // shown in a paler color while there is no text
    Sides<float> padding; // around the text

    Event<const std::string&> Changed, Focused, Blurred; // pass the text

    std::string Text() const { return editor.Text(); }
    void SetText(const std::string& newText);
    void SetTextWithoutEvent(const std::string& newText) { editor.SetText(newText); }
    void Focus(); // opens the on-screen keyboard
    void Blur();
    bool IsFocused() const { return editor.IsTyping(); }

    void Fields(Archive& archive) override;

private:
    class TypedText;

    void Created() override;
    void Frame() override;
    void Disabled() override { Blur(); }
    void PointerDown(const WorldPointer& pointer) override;
    void PointerClicked(const WorldPointer&) override { Focus(); }
    bool TakesDrag(Vector2 movement) const override {
        return IsFocused() && std::abs(movement.x) > std::abs(movement.y);
    }
    void Dragged(const WorldPointer& pointer) override { editor.SelectTo(IndexAt(pointer)); }
    size_t IndexAt(const WorldPointer& pointer) const;
    Rect TextBounds() const; // with y down

    TextEditor editor;
    std::optional<int> newInsideFinger; // has gone down on the field since the last call of Frame
    struct OutsideFinger {
        int id;
        Vector2 start; // where it went down
    };
    std::optional<OutsideFinger> outsideFinger;
};

// TextField: text that can be edited, with a caret, a selection and clipboard support.
//
//     <TextField name="Email" maxLength="80" keyboard="Email"/>
//     <TextField name="Message" lines="4"/>
//
// With several lines, the text wraps, can have line breaks, and scrolls when it no longer fits.
//
// In style sheets it is .text-field. The selection has the border color of .text-field:focus.
#pragma once

#include "engine/input/TextEditor.h"
#include "engine/ui/Element.h"

#include <optional>

class TextField : public Element {
public:
    static constexpr const char* ClassName = "text-field";
    static constexpr const char* TransparentCursorClass = "text-field--transparent-cursor";

    TextField();

    std::string Text() const { return editor.Text(); }
    void SetText(const std::string& newText); // raises ValueChanged<std::string>
    void SetTextWithoutEvent(const std::string& newText);

    // Positions are counted in code points. A selection goes from the anchor to the caret.
    void Select(size_t anchor, size_t caret) { editor.Select(anchor, caret); }
    size_t Caret() const { return editor.Caret(); }
    std::string Selection() const { return editor.Selection(); }
    void ReplaceSelection(const std::string& text) { editor.ReplaceSelection(text); }

    void SetEditable(bool on) { editor.isEditable = on; }
    bool IsEditable() const { return editor.isEditable; }
    void SetMaxLength(int characters) { editor.maxLength = characters; } // for typed text; 0 means no limit
    void SetPassword(bool on);                                           // shows dots instead of the text
    void SetLines(int shown);                                            // makes room for this many lines
    void SetKeyboard(KeyboardKind kind) { editor.keyboard = kind; }

    void Fields(Archive& archive) override;

protected:
    void Restyled() override { Arrange(); }
    void LaidOut() override { Arrange(); }
    void Draw(Painter& painter) override;

private:
    static Vector2 Measure(void* owner, float width);
    void Drag(PointerMove& event);
    size_t IndexAt(Vector2 inPanel) const;
    bool IsDragAlongText(Vector2 position) const;
    void TextChanged(const std::string& before);
    void Arrange();
    void RequestRedraw();

    TextEditor editor;
    std::optional<int> finger; // the one that may start selecting
    Vector2 pressedAt;
    bool blinksByItself = true; // false once code makes the caret blink using TransparentCursorClass
};

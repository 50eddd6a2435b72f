// TextField: a text that can be typed into, with a caret, a selection and the clipboard.
//
//     <TextField name="Email" maxLength="80" keyboard="Email"/>
//     <TextField name="Message" lines="4"/>
//
// Several lines wrap, take line breaks, and scroll once there are more than the field shows.
//
// Sheets style it as .text-field, and its selection by the border colour of .text-field:focus.
#pragma once

#include "engine/input/TextEditor.h"
#include "engine/ui/Element.h"

class TextField : public Element {
public:
    static constexpr const char* ClassName = "text-field";
    static constexpr const char* TransparentCursorClass = "text-field--transparent-cursor";

    TextField();

    std::string Text() const { return editor.Text(); }
    void SetText(const std::string& newText); // raises ValueChanged<std::string>
    void SetTextWithoutEvent(const std::string& newText);

    // As many code points stand before the caret. A selection goes from the anchor to the caret.
    void Select(size_t anchor, size_t caret) { editor.Select(anchor, caret); }
    size_t Caret() const { return editor.Caret(); }
    std::string Selection() const { return editor.Selection(); }
    void Paste(const std::string& text) { editor.Paste(text); } // in the place of the selection

    void SetEditable(bool on) { editor.isEditable = on; }
    bool IsEditable() const { return editor.isEditable; }
    void SetMaxLength(int characters) { editor.maxLength = characters; } // for what is typed; 0: any
    void SetPassword(bool on);                                           // shows dots
    void SetLines(int shown);                                            // with room for as many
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
    bool ShowsCaret();
    void TextChanged(const std::string& before);
    void Arrange();
    void LooksDifferent();

    TextEditor editor;
    int finger = -1; // that may begin to select
    Vector2 pressedAt;
    bool blinks = true; // the caret does, until code shows and hides it by its class
};

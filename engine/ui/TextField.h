// TextField: a text that can be typed into, with a caret, a selection and the clipboard.
//
//     <TextField name="Email" maxLength="80" keyboard="Email"/>
//     <TextField name="Message" lines="4"/>
//
// Several lines wrap, take line breaks, and scroll once there are more than the field shows.
//
// Sheets style it as .text-field, and its selection by the border colour of .text-field:focus.
#pragma once

#include "engine/device/Device.h"
#include "engine/draw/TextLayout.h"
#include "engine/ui/Element.h"

struct Key;

class TextField : public Element {
public:
    static constexpr const char* ClassName = "text-field";
    static constexpr const char* TransparentCursorClass = "text-field--transparent-cursor";

    TextField();

    std::string Text() const;
    void SetText(const std::string& now); // raises ValueChanged<std::string>
    void SetTextWithoutEvent(const std::string& now);

    // As many code points stand before the caret. A selection goes from the anchor to the caret.
    void PlaceCaret(size_t index) { Select(index, index); }
    void Select(size_t anchor, size_t caret);
    size_t Caret() const { return caret; }
    std::string Selection() const;
    void Paste(const std::string& text); // in the place of the selection

    void SetEditable(bool on) { editable = on; }
    bool IsEditable() const { return editable; }
    void SetMaxLength(int characters) { maxLength = characters; } // for what is typed; 0: any
    void SetPassword(bool on);                                    // shows dots
    void SetLines(int shown);                                     // with room for as many
    void SetKeyboard(KeyboardKind kind) { keyboard = kind; }

    void Fields(Archive& archive) override;

protected:
    void Restyled() override { Refresh(); }
    void LaidOut() override { Arrange(); }
    void Draw(Painter& painter) override;

private:
    static Vector2 Measure(void* owner, float width);
    void OpenKeyboard();
    void Press(const Key& key);
    void Drag(PointerMove& event);
    void Replace(size_t from, size_t to, std::u32string with);
    size_t Next(size_t index, int step) const;
    size_t Whole(size_t index) const; // not between a letter and its accent
    size_t IndexAt(Vector2 inPanel) const;
    float LineHeight() const { return Shown().text.fontSize * TextLayout::LineHeight; }
    Vector2 TextPlace() const; // in the field
    bool ShowsCaret();
    void Refresh();
    void Arrange();
    void KeepCaretInView();

    std::u32string letters;
    size_t anchor = 0, caret = 0;
    bool editable = true, password = false;
    int maxLength = 0, lines = 1;
    KeyboardKind keyboard = KeyboardKind::Text;

    TextLayout layout;
    Vector2 scrolled; // what has left the field on its left side and above
    int finger = -1;  // that may begin to select
    Vector2 pressedAt;
    double caretMoved = 0;
    bool blinks = true; // the caret does, until code shows and hides it by its class
};

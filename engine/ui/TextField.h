// TextField: a line that can be typed into, with a caret, a selection and the clipboard.
//
//     <TextField name="Email" maxLength="80" keyboard="Email"/>
//
// Sheets style it as .text-field, and its selection by the border colour of .text-field:focus.
#pragma once

#include "engine/draw/TextLayout.h"
#include "engine/ui/Element.h"

struct Key;

// What the keyboard on the screen offers.
ENUM(KeyboardKind, Text, Email, Number)

class TextField : public Element {
public:
    static constexpr const char* ClassName = "text-field";
    static constexpr const char* TransparentCursorClass = "text-field--transparent-cursor";

    TextField();

    std::string Text() const;
    void SetText(const std::string& now); // raises ValueChanged<std::string>
    void SetTextWithoutEvent(const std::string& now);

    // Characters lie before it. A selection goes from the anchor to the caret.
    void PlaceCaret(size_t index) { Select(index, index); }
    void Select(size_t anchor, size_t caret);
    size_t Caret() const { return caret; }
    std::string Selection() const;
    void Paste(const std::string& text); // in the place of the selection

    void SetEditable(bool on) { editable = on; }
    bool IsEditable() const { return editable; }
    void SetMaxLength(int characters) { maxLength = characters; } // 0: any
    void SetPassword(bool on);                                    // shows dots
    KeyboardKind Keyboard() const { return keyboard; }

    void Fields(Archive& archive) override;

protected:
    void Restyled() override { Refresh(); }
    void LaidOut() override { KeepCaretInView(); }
    void Draw(Painter& painter) override;

private:
    static Vector2 Measure(void* owner, float width);
    void Press(const Key& key);
    void Replace(size_t from, size_t to, std::u32string with);
    size_t Next(size_t index, int step) const; // accents stay with their letters
    size_t IndexAt(Vector2 inPanel) const;
    void SetKeyboard(KeyboardKind kind) { keyboard = kind; }
    void Refresh();
    void KeepCaretInView();
    void Announce(const std::string& before);

    std::u32string letters;
    size_t anchor = 0, caret = 0;
    bool editable = true, password = false;
    int maxLength = 0;
    KeyboardKind keyboard = KeyboardKind::Text;

    TextLayout layout;
    float scrolled = 0; // what has left the field on its left side
    bool isAnnouncing = false;
};

// TextEditor: a text that is typed into, with a caret, a selection and the clipboard. The fields of pages and
// canvases show it. One of them has the keyboard at most.
#pragma once

#include "engine/base/Kept.h"
#include "engine/device/Device.h"
#include "engine/draw/TextLayout.h"

#include <functional>

class Painter;
struct Key;

class TextEditor {
public:
    bool isEditable = true, isPassword = false; // a password shows dots
    int maxLength = 0;                          // for what is typed; 0: any
    int lines = 1;                              // that its field has room for. Several wrap and scroll
    KeyboardKind keyboard = KeyboardKind::Text; // an address takes no blanks

    // Tells its field of what was typed, with the text before, and of the keyboard's loss.
    TextEditor(const Kept& field, std::function<void(const std::string&)> edited, std::function<void()> lost);
    TextEditor(const TextEditor&) = delete;
    TextEditor& operator=(const TextEditor&) = delete;
    ~TextEditor();

    std::string Text() const;
    void SetText(const std::string& newText);

    // As many code points stand before the caret. A selection goes from the anchor to the caret.
    void Select(size_t anchor, size_t caret);
    void SelectTo(size_t to) { Select(anchor, to); }
    bool Scroll(float way); // downwards; false at its end
    void PointAt(size_t index); // a finger or the mouse does. Twice in a row selects the word
    size_t Caret() const { return caret; }
    std::string Selection() const;
    void Paste(const std::string& text); // in the place of the selection

    void BeginTyping(); // takes the keyboard from whoever has it
    void EndTyping();
    bool IsTyping() const { return typing == this; }
    static bool IsAnyTyping() { return typing; }
    void OpenKeyboard(); // again, if it is typing

    // How it lies in its field, whose inside is as large as that.
    void Arrange(Vector2 room, const TextStyle& style);
    size_t IndexAt(Vector2 inRoom) const { return layout.IndexAt(inRoom - Place()); }
    bool IsCaretLit() const; // it blinks
    void Draw(Painter& painter, const Rect& room, Color ink, Color selected, bool showsCaret);

private:
    void Press(const Key& key);
    void Finish(const Key& key);
    void Replace(size_t from, size_t to, std::u32string with);
    size_t Next(size_t index, int step) const;
    size_t Whole(size_t index) const; // not between a letter and its accent
    float LineHeight() const { return style.size * TextLayout::LineHeight; }
    float CaretWidth() const { return std::max(2.f, style.size * 0.08f); }
    Vector2 Place() const; // of the text in the room
    void Refresh();
    float Range() const { return std::max(0.f, layout.Size().y - room.y); } // how far several lines scroll
    void KeepCaretInView();

    const std::function<void(const std::string&)> edited;
    const std::function<void()> lost;

    std::u32string letters;
    size_t anchor = 0, caret = 0;
    double caretMoved = 0;
    double pointedAt = -1;

    TextLayout layout;
    TextStyle style;
    Vector2 room;
    Vector2 scrolled; // what has left the room on its left side and above

    static inline TextEditor* typing = nullptr;
};

// TextEditor: editable text with a caret, a selection and the clipboard, shown by fields on pages and
// canvases. Only one has the keyboard at a time.
#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Kept.h"
#include "engine/device/Device.h"
#include "engine/draw/TextLayout.h"

#include <functional>

class Painter;
struct Key;

class TextEditor {
public:
    bool isEditable = true, isPassword = false; // passwords show dots
    int maxLength = 0;                          // of typed text, not counting accents; 0 means no limit
    int lines = 1;                              // that fit in the field; if several, text wraps and scrolls
    KeyboardKind keyboard = KeyboardKind::Text; // for Email, typed and pasted spaces are left out

    // Tells its field about each edit, with the previous text, and about losing the keyboard.
    TextEditor(const Kept& field, std::function<void(const std::string&)> edited, std::function<void()> lost);
    TextEditor(const TextEditor&) = delete;
    TextEditor& operator=(const TextEditor&) = delete;
    ~TextEditor();

    std::string Text() const;
    void SetText(const std::string& newText);

    // The selection goes from the anchor to the caret. Both are indices of code points.
    void Select(size_t anchor, size_t caret);
    void SelectTo(size_t to) { Select(anchor, to); }
    bool Scroll(float movement); // down; false at the end
    void PointAt(size_t index);  // by touch or mouse; twice in a row selects the word
    size_t Caret() const { return caret; }
    std::string Selection() const;
    void ReplaceSelection(const std::string& text);

    void BeginTyping(); // takes the keyboard from others
    void EndTyping();
    bool IsTyping() const { return typingEditor == this; }
    static bool IsAnyTyping() { return typingEditor; }
    void OpenKeyboard(); // opens the on-screen keyboard again if it was closed during typing

    // Lays out the text in its field, which has this much space.
    void Arrange(Vector2 size, const TextStyle& style);
    size_t IndexAt(Vector2 inField) const { return layout.IndexAt(inField - TextPosition()); }
    bool IsCaretLit() const; // it blinks
    void Draw(Painter& painter, const Rect& field, Color ink, Color selected, bool showsCaret);

private:
    void Press(const Key& key);
    void PressWithControl(const std::string& key);
    void Finish(const Key& key);
    void SelectWordAtCaret();
    void EraseTo(size_t index); // from the caret; if there's a selection, erases that instead
    void Replace(size_t from, size_t to, std::u32string newLetters);

    bool HasSelection() const { return anchor != caret; }
    size_t SelectionBegin() const { return std::min(anchor, caret); }
    size_t SelectionEnd() const { return std::max(anchor, caret); }
    // Indices are never between a letter and its accent.
    size_t LetterBegin(size_t index) const;
    size_t Previous(size_t index) const;
    size_t Next(size_t index) const;
    size_t IndexBelowCaret(int lineCount) const; // above if negative

    float LineHeight() const { return style.size * TextLayout::LineHeight; }
    float CaretWidth() const { return std::max(2.f, style.size * 0.08f); }
    std::string VisibleText() const;
    Vector2 TextPosition() const; // in the field
    void Refresh();
    float MaxScroll() const { return std::max(0.f, layout.Size().y - fieldSize.y); } // down
    void KeepCaretInView();
    void DrawSelection(Painter& painter, Vector2 textPosition, Color color) const;

    const std::function<void(const std::string&)> onEdited;
    const std::function<void()> onKeyboardLost;

    std::u32string letters;
    size_t anchor = 0, caret = 0;
    double caretMovedAt = 0;
    double lastPointedAt = Clock::LongAgo;

    TextLayout layout;
    TextStyle style;
    Vector2 fieldSize;
    Vector2 scrolled; // how much is hidden to the left and above

    static inline TextEditor* typingEditor = nullptr; // the one that has the keyboard
};

// Shown: what can be seen of pages and canvases, with places in pixels from the top left, as pictures of the
// screen show them.
#pragma once

#include "engine/draw/Display.h"
#include "engine/scene/Object.h"
#include "engine/ui/Element.h"

#include <optional>

// An element of a page, or an object on a canvas.
struct Shown {
    std::string name;
    std::vector<std::string> classes;
    int depth = 0;
    std::string text;
    std::string key; // the name for code, by which tabs are told apart
    Ref<Element> element;
    Ref<Object> object;

    static Shown Of(const Ref<Element>& inPage, int atDepth = 0);
    static Shown Of(const Ref<Object>& onCanvas, int atDepth = 0);

    // The topmost comes last, and what can be scrolled may lie beside the screen. The pages of books are
    // drawn into textures.
    static std::vector<Shown> All(bool inTextures = false);
    enum class Where { OnScreen, Anywhere };
    // The topmost of that name or key, or that says just this.
    static std::optional<Shown> Find(const std::string& word, Where where = Where::OnScreen);

    static std::vector<std::string> Texts(); // also those in books
    // One that its own box cuts, in lists too, or that lies partly outside the screen or under a notch. What
    // can be scrolled may lie there, and so may slides beside the one in view.
    static std::optional<std::string> FindCutText();
    static std::string TellTexts(const std::vector<std::string>& texts = Texts());

    static Rect Screen() { return {0, 0, Display::Size().x, Display::Size().y}; }

    Rect Box() const;
    bool IsOnScreen() const { return Box().Overlaps(Screen()); }
    bool IsInList() const; // where it may have been scrolled
    std::string Describe() const;
};

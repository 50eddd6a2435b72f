// Shown: finds what's visible on pages and canvases. Positions are in pixels from the top left, as in
// screenshots.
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
    std::string key; // the name used in code, which tells tabs apart
    Ref<Element> element;
    Ref<Object> object;

    static Shown Of(const Ref<Element>& inPage, int atDepth = 0);
    static Shown Of(const Ref<Object>& onCanvas, int atDepth = 0);

    // What pages and canvases show, with the topmost last. Includes what can only be seen after scrolling.
    // With `inTextures`, returns what's drawn to textures instead, such as the pages of a book.
    static std::vector<Shown> All(bool inTextures = false);
    enum class Where { OnScreen, Anywhere };
    // The topmost element with that name or key, or with exactly that text.
    static std::optional<Shown> Find(const std::string& word, Where where = Where::OnScreen);

    static std::vector<std::string> Texts(); // including those in books
    // Finds a text that's cut off by its own box, even in a list, or that's partly off the screen or under a
    // notch. Ignores what can be scrolled into view, and slides next to the current one.
    static std::optional<std::string> FindCutText();
    static std::string DescribeTexts(const std::vector<std::string>& texts = Texts());

    static Rect Screen() { return {0, 0, Display::Size().x, Display::Size().y}; }

    Rect Box() const;
    bool IsOnScreen() const { return Box().Overlaps(Screen()); }
    bool IsInList() const; // where it may be scrolled out of view
    std::string Describe() const;
};

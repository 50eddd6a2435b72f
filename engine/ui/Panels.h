// Panels: all panels, in the order they cover each other.
#pragma once

#include "engine/ui/Panel.h"

class Panels {
public:
    // Whether an element at this position takes hits. Positions are in device pixels from the bottom left.
    static bool IsOverUi(Vector2 screenPosition);
    static Ref<Element> ElementAt(Vector2 screenPosition);

    // Updates the styles and layout of all panels, raises their events and runs scheduled steps.
    static void Update();
    static int64_t PassCount() { return passCount; } // style and layout passes so far

    static std::vector<Ref<Panel>> InOrder();   // topmost last
    static void DrawTextures(Painter& painter); // the panels that are shown in a texture
    static void DrawPages(Painter& painter);    // those on the screen

private:
    friend class Panel;
    static void Insert(Panel& panel); // puts it in its place; also call this when its order has changed
    static void Remove(Panel& panel);

    static inline std::vector<Panel*> all;
    static inline int64_t passCount = 0;
};

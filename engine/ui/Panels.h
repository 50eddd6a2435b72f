// Panels: all panels, in the order in which they lie over one another.
#pragma once

#include "engine/ui/Panel.h"

class Panels {
public:
    // Whether there is an element that takes hits. Positions are device pixels from the bottom left.
    static bool IsOverUi(Vector2 screenPosition);
    static Ref<Element> ElementAt(Vector2 screenPosition);

    // Brings styles and layout of all panels up to date, with their events, and runs scheduled steps.
    static void Update();
    static int64_t PassCount() { return passCount; } // how many rounds of styles and layout there have been

    static std::vector<Ref<Panel>> InOrder(); // the topmost last
    static void Draw(Painter& painter, bool intoTextures);

private:
    friend class Panel;
    static void Place(Panel& panel); // among the others, by its order
    static void Remove(Panel& panel);

    static inline std::vector<Panel*> all;
    static inline int64_t passCount = 0;
};

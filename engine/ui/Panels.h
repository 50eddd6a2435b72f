// Panels: all panels, one over another, as input and the frame see them.
#pragma once

#include "engine/ui/Panel.h"

class Panels {
public:
    // Whether there is an element that takes hits. Positions are device pixels from the bottom left.
    static bool IsOverUi(Vector2 screenPosition);
    static Ref<Element> ElementAt(Vector2 screenPosition);

    // Styles, layout, events of both, then scheduled steps, for all panels.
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

// SafeArea: fills the screen and keeps what lies in it away from notches, round corners and system bars.
//
//     <SafeArea name="SafeArea" ignoreLeft="true"> … </SafeArea>
//
// Elements in its tag lie in its content, whose margins keep the distance.
#pragma once

#include "engine/ui/Element.h"

class SafeArea : public Element {
public:
    SafeArea();

    Ref<Element> Content() const { return content; }
    void IgnoreLeft(bool on) { ignoresLeft = on, Refresh(); }
    void IgnoreRight(bool on) { ignoresRight = on, Refresh(); }
    void IgnoreTop(bool on) { ignoresTop = on, Refresh(); } // for what lies at the lower edge
    void IgnoreBottom(bool on) { ignoresBottom = on, Refresh(); }
    void Refresh(); // at once; it follows the screen by itself

    void Fields(Archive& archive) override;
    Element& Inside() override { return *content; }

private:
    Held<Element> content;
    bool ignoresLeft = false, ignoresRight = false, ignoresTop = false, ignoresBottom = false;
};

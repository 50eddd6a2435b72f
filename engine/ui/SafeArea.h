// SafeArea: fills the screen and keeps its contents away from notches, round corners and system bars.
//
//     <SafeArea name="SafeArea" ignoreLeft="true"> … </SafeArea>
//
// Elements inside its tag go into its content element, whose margins provide the spacing.
#pragma once

#include "engine/ui/Element.h"

class SafeArea : public Element {
public:
    SafeArea();

    Ref<Element> Content() const { return content; }
    void IgnoreLeft(bool on);
    void IgnoreRight(bool on);
    void IgnoreTop(bool on); // for elements at the bottom edge
    void IgnoreBottom(bool on);
    void Refresh(); // immediately; it also adapts to the screen automatically

    void Fields(Archive& archive) override;
    Element& ContentElement() override { return *content; }

private:
    Held<Element> content;
    bool ignoresLeft = false, ignoresRight = false, ignoresTop = false, ignoresBottom = false;
};

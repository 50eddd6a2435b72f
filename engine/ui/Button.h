// Button: a box that can be tapped, with its own text or other elements in it.
#pragma once

#include "engine/ui/TextElement.h"

class Button : public TextElement {
public:
    explicit Button(std::string text = {});

    Event<> Clicked; // raised for each Click on the button itself
};

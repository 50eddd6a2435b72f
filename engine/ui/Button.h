// Button: a box to tap, with a text of its own or with other elements in it.
#pragma once

#include "engine/ui/TextElement.h"

class Button : public TextElement {
public:
    explicit Button(std::string text = {});

    Event<> Clicked; // raised for each Click of the button itself
};

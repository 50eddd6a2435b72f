// Label: text on a page.
#pragma once

#include "engine/ui/TextElement.h"

class Label : public TextElement {
    using TextElement::TextElement;
};

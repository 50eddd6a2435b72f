#include "engine/ui/Button.h"

Button::Button(std::string text) : TextElement(std::move(text)) {
    On<Click>({}, [this](Click&) { Clicked(); });
}

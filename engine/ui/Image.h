// Image: an element for a picture and its tint.
#pragma once

#include "engine/ui/Element.h"

class Image : public Element {
public:
    void SetSprite(const Sprite& sprite) { Style().backgroundImage = sprite; }
    void SetTint(Color color) { Style().tint = color; }
    void Fields(Archive& archive) override;
};

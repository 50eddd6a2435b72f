// Image: an element that shows a picture, with a tint.
#pragma once

#include "engine/ui/Element.h"

struct Sprite;

class Image : public Element {
public:
    void SetSprite(const Sprite& sprite);
    void SetTint(Color color);
    void Fields(Archive& archive) override;
};

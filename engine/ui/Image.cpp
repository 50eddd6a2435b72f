#include "engine/ui/Image.h"

#include "engine/draw/Picture.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/LayoutTemplate.h"

void Image::SetSprite(const Sprite& sprite) { Style().backgroundImage = sprite; }

void Image::SetTint(Color color) { Style().tint = color; }

void Image::Fields(Archive& archive) {
    Element::Fields(archive);
    Set(archive, "sprite", this, &Image::SetSprite);
    Set(archive, "tint", this, &Image::SetTint);
}

#include "engine/draw/SpriteMask.h"
#include "engine/draw/Painter.h"

COMPONENT(SpriteMask)

void SpriteMask::Fields(Archive& archive) { EACH_FIELD(archive, sprite, size); }

void SpriteMask::Draw(Painter& painter) const {
    if (sprite) painter.Draw(Box{.rect = sprite.Bounds(size), .picture = &sprite});
}

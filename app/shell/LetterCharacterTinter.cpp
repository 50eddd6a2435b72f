#include "app/shell/LetterCharacterTinter.h"

COMPONENT(LetterCharacterTinter)

void LetterCharacterTinter::Tint(Color color) {
    for (auto& sprite : spritesToTint)
        if (sprite) sprite->color = color;
}

void LetterCharacterTinter::Fields(Archive& archive) { EACH_FIELD(archive, spritesToTint, tintColor); }

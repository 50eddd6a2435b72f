// LetterCharacterTinter: tints all parts of a letter character the same color.
#pragma once

#include "engine/draw/SpriteRenderer.h"

class LetterCharacterTinter : public Component {
public:
    void Tint(Color color);

    void Fields(Archive& archive) override;

private:
    void Created() override { Tint(tintColor); }

    std::vector<Ref<SpriteRenderer>> spritesToTint;
    Color tintColor = Color::White();
};

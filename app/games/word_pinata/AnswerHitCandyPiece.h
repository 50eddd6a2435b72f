// AnswerHitCandyPiece: candy that bursts out of a word and flies to the piñata that eats it.
#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Script.h"

class AnswerHitCandyPiece : public Script {
public:
    void InitializeCandy(Color color, Ref<Object> destination, std::function<void()> arrived);
    void Fields(Archive& archive) override { EACH_FIELD(archive, candySprites); }

private:
    Routine Fly(Ref<Object> destination, std::function<void()> arrived);

    std::vector<Sprite> candySprites;
};

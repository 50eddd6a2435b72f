// GamePicture: the living picture of a game on a canvas, the same that its card has on the map's pages. It
// covers the rectangle around its object, which has a Document for it; put a CanvasMask there.
#pragma once

#include "app/game_cards/GameCardView.h"
#include "engine/scene/Script.h"

class GamePicture : public Script {
public:
    void Show(MinigameType game);

private:
    void LateFrame() override;

    Held<GameCardView> card;
};

// GamePicture: a game's animated picture on a canvas, the same as on its card on the map's pages. Its object
// needs a Document. It fills the parent's rectangle, which should have a CanvasMask.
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

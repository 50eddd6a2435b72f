// GameCellView: a game on its shelf, shown as an animated card or as a sheet to print.
#pragma once

#include "app/game_cards/GameCardView.h"
#include "app/map_pages/CellView.h"

class GameCellView : public CellView {
public:
    GameCellView(const Ref<Element>& shelf, Asset<MinigameDataObjectSO> game)
        : CellView(shelf, game->isPrintable ? "PrintableCell" : "GameCell"), data(std::move(game)) {}

    void SetHasNewContent(bool on) { TopElement->SetClass("has-new-content", on); }
    void SetNextPackLesson(int lessonNumber); // below 1 if there is no next pack
    void SetCardAnimated(bool isAnimated);

protected:
    void SetVisualElements() override;
    void OnTapped(const PointerUp& event) override;

private:
    const Asset<MinigameDataObjectSO> data;
    Held<GameCardView> card; // empty for a sheet
};

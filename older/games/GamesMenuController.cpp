#include "older/games/GamesMenuController.h"

#include "app/map_pages/ChosenGame.h"
#include "app/user/UserManager.h"

COMPONENT(GamesMenuController)

void GamesMenuController::Fields(Archive& archive) {
    EACH_FIELD(archive, scrollRect, gameContentDescriptorList, gamesGrid, printableGamesList,
               gamesSelectionUI);
}

void GamesMenuController::LateFrame() {
    scrollRect->interactable = !gamesGrid->IsBuildingGrid();
    const float position = scrollRect->Position().y; // 1 at the top, 0 at the bottom
    const float overscroll = std::max({position - 1, -position, 0.f});
    const float scale = std::max(1 - MenuDynamicScaleMultiplier * overscroll, MenuDynamicScaleFloor);
    gamesGrid->GetObject()->localScale = printableGamesList->localScale = {scale, scale, 1};
}

void GamesMenuController::ShowContentRewardList(MinigameDataObjectSO& game) {
    gameContentDescriptorList->Show(game.contentRewardGiftColor, {game.GetUnlockCurriculum()});
}

void GamesMenuController::AttemptToOpenPrintableGame(Asset<MinigameDataObjectSO> game) {
    if (Users().IsTeacher())
        return ChosenGame::OpenPrintablesPage(); // tells teachers where to find the sheets
    gamesSelectionUI->GamePrintableVersionRequestMsg(std::move(game));
}

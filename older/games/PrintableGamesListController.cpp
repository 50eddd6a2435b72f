#include "older/games/PrintableGamesListController.h"

#include "app/curriculum/LessonDataManager.h"
#include "older/games/PrintableGameMenuItem.h"

COMPONENT(PrintableGamesListController)

void PrintableGamesListController::Enabled() {
    GetObject()->DestroyChildren();
    for (auto& [lesson, game] : LessonDataManager::I()->MinigamesCurriculum()->All<MinigameDataObjectSO>()) {
        if (!game->isPrintable) continue;
        const auto item = listItemTemplate->Instantiate(GetObject());
        item->name = "PrintableGame_" + game->name;
        item->Get<PrintableGameMenuItem>()->Setup(game);
    }
}

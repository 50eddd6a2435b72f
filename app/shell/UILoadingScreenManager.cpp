#include "app/shell/UILoadingScreenManager.h"

#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/LoadingScreenEvents.h"
#include "engine/scene/Scenes.h"

COMPONENT(UILoadingScreenManager)

void UILoadingScreenManager::Created() {
    GetObject()->SurviveLoads();
    ThemeManager::KeepFittedToScreen(mainDocument);
    LoadingScreenEvents::ClosingLoadingScreen.Add(*this, [this] { Hide().Forget(); });
    // Keeps the loading screen on top of a newly loaded scene's pages: if several pages have the same order,
    // the last one to get it is on top.
    Scenes::SceneLoaded.Add(*this, [this](const Scene&) {
        int order = mainDocument->Order();
        mainDocument->SetOrder(order - 1);
        mainDocument->SetOrder(order);
    });
    loadingScreenController = Make<LoadingScreenController>(mainDocument->Root());
}

Task<> UILoadingScreenManager::Hide() {
    if (isHiding) co_return;
    isHiding = true;
    co_await loadingScreenController->HideLoadingScreen();
    if (IsAlive()) GetObject()->Destroy();
}

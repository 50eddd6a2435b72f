#include "app/shell/LoadingScreenController.h"

#include "app/qvui/events/LoadingScreenEvents.h"

void LoadingScreenController::InstantiateViews() {
    loadingScreenView = Make<LoadingScreenView>(RootElement->Q("Loading"));
    rainbowTransitionView = Make<RainbowTransitionView>(RootElement->Q("RainbowTakeover"));
}

void LoadingScreenController::ShowLoadingScreen(const LoadingScreenContent& content) {
    variant = content.variant;
    loadingScreenView->RenderLoadingScreenContent(content);
    if (variant == LoadingScreenVariant::Rainbow || variant == LoadingScreenVariant::DefaultWithRainbowIntro)
        ShowRainbow(content.rainbow).Forget();
    else
        loadingScreenView->Show();
}

Task<> LoadingScreenController::ShowRainbow(std::variant<QvColor, TaskType> colorOrTask) {
    co_await NextFrame(); // the new page is laid out once before the rainbow rises
    co_await std::visit([this](auto chosen) { return rainbowTransitionView->EngageRainbowTakeover(chosen); },
                        colorOrTask);
    if (!IsAlive()) co_return;
    if (variant == LoadingScreenVariant::Rainbow)
        LoadingScreenEvents::OpenedLoadingScreen(); // the rainbow is all there is to show
    else
        loadingScreenView->Show(); // raises the same event once the tip is in view
}

Task<> LoadingScreenController::HideLoadingScreen() {
    if (variant == LoadingScreenVariant::Rainbow) {
        // Raised early, since the next scene can be used while the rainbow sinks. For the other variants,
        // FadeOut raises this event.
        LoadingScreenEvents::ClosedLoadingScreen();
        co_await rainbowTransitionView->DisengageRainbowTakeover();
        co_return;
    }
    if (variant == LoadingScreenVariant::DefaultWithRainbowIntro) rainbowTransitionView->Hide();
    co_await loadingScreenView->FadeOut();
}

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
        TakeOver(content.rainbow).Forget();
    else
        loadingScreenView->Show();
}

Task<> LoadingScreenController::TakeOver(std::variant<QvColor, TaskType> rainbow) {
    co_await NextFrame();
    co_await std::visit([this](auto color) { return rainbowTransitionView->EngageRainbowTakeover(color); },
                        rainbow);
    if (!IsAlive()) co_return;
    if (variant == LoadingScreenVariant::Rainbow)
        LoadingScreenEvents::OpenedLoadingScreen();
    else
        loadingScreenView->Show();
}

Task<> LoadingScreenController::HideLoadingScreen() {
    if (variant == LoadingScreenVariant::Rainbow) {
        LoadingScreenEvents::ClosedLoadingScreen();
        co_await rainbowTransitionView->DisengageRainbowTakeover();
        co_return;
    }
    if (variant == LoadingScreenVariant::DefaultWithRainbowIntro) rainbowTransitionView->Hide();
    co_await loadingScreenView->FadeOut();
}

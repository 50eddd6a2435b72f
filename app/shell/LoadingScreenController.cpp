#include "app/shell/LoadingScreenController.h"

#include "app/qvui/events/LoadingScreenEvents.h"

void LoadingScreenController::InstantiateViews() {
    loadingScreenView = Make<LoadingScreenView>(RootElement->Q("Loading"));
    rainbowTransitionView = Make<RainbowTransitionView>(RootElement->Q("RainbowTakeover"));
}

void LoadingScreenController::ShowLoadingScreen(LoadingScreenVariant wanted,
                                                LoadingScreenLabelCategory labelCategory,
                                                const std::string& tipText, const std::string& childName,
                                                const std::string& gender, QvColor rainbowColor) {
    variant = wanted;
    loadingScreenView->RenderLoadingScreenContent(variant, labelCategory, tipText, childName, gender);
    if (variant == LoadingScreenVariant::Rainbow || variant == LoadingScreenVariant::DefaultWithRainbowIntro)
        TakeOver(rainbowColor).Forget();
    else
        loadingScreenView->Show();
}

void LoadingScreenController::ShowRainbowLoadingScreen(TaskType taskType) {
    variant = LoadingScreenVariant::Rainbow;
    TakeOver(taskType).Forget();
}

template <class T> Task<> LoadingScreenController::TakeOver(T colorOrTaskType) {
    co_await NextFrame();
    co_await rainbowTransitionView->EngageRainbowTakeover(colorOrTaskType);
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

// LoadingScreenController: the page between two scenes, with a tip, a color that fills the screen, or both.
#pragma once

#include "app/qvui/RainbowTransitionView.h"
#include "app/qvui/UIController.h"
#include "app/shell/LoadingScreenView.h"

class LoadingScreenController : public UIController {
public:
    using UIController::UIController;

    void ShowLoadingScreen(const LoadingScreenContent& content);
    Task<> HideLoadingScreen();

private:
    void InstantiateViews() override;
    Task<> ShowRainbow(std::variant<QvColor, TaskType> colorOrTask);

    Held<LoadingScreenView> loadingScreenView;
    Held<RainbowTransitionView> rainbowTransitionView;
    LoadingScreenVariant variant = LoadingScreenVariant::Default;
};

// LoadingScreenController: the page between two scenes: a tip, a colour that takes the screen over, or both.
#pragma once

#include "app/qvui/RainbowTransitionView.h"
#include "app/qvui/UIController.h"
#include "app/shell/LoadingScreenView.h"

class LoadingScreenController : public UIController {
public:
    using UIController::UIController;

    void ShowLoadingScreen(LoadingScreenVariant variant, LoadingScreenLabelCategory labelCategory,
                           const std::string& tipText, const std::string& childName,
                           const std::string& gender, QvColor rainbowColor);
    void ShowRainbowLoadingScreen(TaskType taskType);
    Task<> HideLoadingScreen();

private:
    void InstantiateViews() override;
    template <class T> Task<> TakeOver(T colorOrTaskType);

    Held<LoadingScreenView> loadingScreenView;
    Held<RainbowTransitionView> rainbowTransitionView;
    LoadingScreenVariant variant = LoadingScreenVariant::Default;
};

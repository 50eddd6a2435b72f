// Steps that change scenes as the app does, behind the loading screen.

#include "app/shell/LoadingScreenManager.h"
#include "tools/play/Steps.h"

static std::string Go(App&, PlayWords& words) {
    auto scene = words.Choice<SceneIndex>("a scene");
    auto variant =
        words.IsEmpty() ? LoadingScreenVariant::Default : words.Choice<LoadingScreenVariant>("a variant");
    LoadingScreenManager::I()->LoadScene(scene, Scenes::Mode::Replace, true, variant).Forget();
    return "";
}

static const PlaySteps steps{
    {"go", "SCENE [VARIANT] - changes the scene behind the loading screen", &Go},
};

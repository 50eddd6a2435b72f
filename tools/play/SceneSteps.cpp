// Steps that change scenes as the app does, behind the loading screen.

#include "app/shell/LoadingScreenManager.h"
#include "tools/play/Steps.h"

template <class T> static T Member(PlayWords& words, const char* meaning) {
    std::string name = words.Word(meaning);
    if (auto member = FindEnum<T>(name)) return *member;
    throw PlayError("there is no " + name);
}

static std::string Go(App&, PlayWords& words) {
    auto scene = Member<SceneIndex>(words, "a scene");
    auto variant =
        words.IsEmpty() ? LoadingScreenVariant::Default : Member<LoadingScreenVariant>(words, "a variant");
    LoadingScreenManager::I()->LoadScene(scene, Scenes::Mode::Replace, true, variant).Forget();
    return "";
}

static const PlaySteps steps{
    {"go", "SCENE [VARIANT] - changes the scene behind the loading screen", &Go},
};

// ShellTest: an app with twelve empty scenes and an almost empty loading screen.
#pragma once

#include "app/shell/LoadingScreenManager.h"
#include "app/shell/LoadingScreenSpawner.h"
#include "tests/app/user/FamilyTest.h"

class ShellTest : public FamilyTest {
protected:
    ShellTest() {
        std::filesystem::create_directories(folder / "Scenes");
        std::filesystem::create_directories(folder / "LoadingScreen");
        Write("tips.xml", "<LoadingScreenTipGroupSO><tips><Tip>Read!</Tip></tips></LoadingScreenTipGroupSO>");
        Write("layout.xml", "<Element><Element name='Loading' class='fade-out'><Element name='Container'/>"
                            "<Element name='IconLoader'/><Label name='DefaultVariantFooterLabel'/>"
                            "<Label name='RewardsVariantFooterLabel'/><Element name='PillTryDoing'/>"
                            "<Element name='PillKeepInMind'/><Element name='PillDontForget'/>"
                            "<Element name='PillDidYouKnow'/><Element name='PillItsOkay'/></Element>"
                            "<Element name='RainbowTakeover'/></Element>");
        Write("LoadingScreen/Loading Screen Page [QVUI].xml",
              "<Object name='page'><UILoadingScreenManager mainDocument='#page'/><Document "
              "layout='layout'/></Object>");
        Write("app.xml",
              "<Object name='app'><LoadingScreenManager keepAcrossScenes='true' "
              "noChildInfoLoadingScreenTipGroup='tips'>"
              "<loadingScreenTipGroups><Group>tips</Group></loadingScreenTipGroups></LoadingScreenManager></"
              "Object>");
        std::vector<std::string> names;
        for (auto& scene : NamesOf(SceneIndex()).All()) names.emplace_back(scene.name);
        for (auto& name : names) WriteScene(name, "");
        Scenes::SetList(names);
        Resources::Load<ObjectTemplate>("app")->Instantiate();
    }
    void Write(const std::string& file, const std::string& text) { std::ofstream(folder / file) << text; }
    // Each scene starts with the app's managers, which remove themselves if they exist already.
    void WriteScene(const std::string& name, const std::string& script) {
        Write("Scenes/" + name + ".xml",
              "<Scene><Object template='app'/><Object name='x'>" + script + "</Object></Scene>");
    }
    static void Load(SceneIndex scene, LoadingScreenVariant variant = LoadingScreenVariant::Blank) {
        LoadingScreenManager::I()->LoadScene(scene, Scenes::Mode::Replace, true, variant).Forget();
    }
    static SceneIndex Active() { return SceneIndex(Scenes::ActiveIndex()); }
    static bool IsCovered() { return LoadingScreenSpawner::I().IsLoadingScreenActive(); }
    bool HasLogged(const std::string& text) const {
        return std::ranges::any_of(log, [&](auto& entry) { return entry.find(text) != std::string::npos; });
    }
};

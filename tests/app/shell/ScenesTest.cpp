#include "app/engagement/AttributionManager.h"
#include "app/qvui/events/LoadingScreenEvents.h"
#include "app/shell/AppManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/shell/LoadingScreenSpawner.h"
#include "tests/app/user/FamilyTest.h"

namespace {
// In any scene: throws, keeps the overlay open for good, or does its work.
class Troublemaker : public Script {
    void Created() override {
        int trouble = Random::Range(0, 6);
        if (trouble == 0) throw std::runtime_error("trouble");
        if (trouble < 3) LoadingScreenManager::I()->HoldOpen();
        if (trouble == 1) After(Random::Range(0.f, 2.f), [] { LoadingScreenManager::I()->ReleaseHold(); });
    }
};
COMPONENT(Troublemaker)

class ScenesTest : public FamilyTest {
protected:
    void Write(const std::string& file, const std::string& text) { std::ofstream(folder / file) << text; }
};
} // namespace

TEST_F(ScenesTest, TheAppNeverStaysBehindItsOverlay) {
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
          "<Object><LoadingScreenManager keepAcrossScenes='true' noChildInfoLoadingScreenTipGroup='tips'>"
          "<loadingScreenTipGroups><Group>tips</Group></loadingScreenTipGroups></LoadingScreenManager></"
          "Object>");
    std::vector<std::string> names;
    for (int i = 0; i < 12; ++i) names.push_back("scene " + std::to_string(i));
    for (auto& name : names)
        Write("Scenes/" + name + ".xml", "<Scene><Object name='x'><Troublemaker/></Object></Scene>");
    Scenes::SetList(names);
    Resources::Load<ObjectTemplate>("app")->Instantiate();
    LogIn();
    AppManager::I();

    for (int round = 0; round < 60; ++round) {
        auto scene = SceneIndex(Random::Range(0, 12));
        auto variant = LoadingScreenVariant(Random::Range(0, 6));
        switch (Random::Range(0, 4)) {
        case 0:
            LoadingScreenManager::I()->LoadWithRainbowTransition(scene, QvColor::Red).Forget();
            break;
        case 1:
            LoadingScreenManager::I()->LoadSceneWithOrientationChange(scene).Forget();
            break;
        case 2:
            AttributionManager::OnDeeplinkReceived("q?qvdest=lesson");
            break;
        default:
            LoadingScreenManager::I()->LoadScene(scene, Scenes::Mode::Replace, true, variant).Forget();
        }
        if (Random::Range(0, 3) == 0) MainLoop::FocusChanged(Random::Range(0, 2) == 0);
        Frames(Random::Range(1, 400));
    }
    Seconds(40); // the longest hold
    EXPECT_FALSE(LoadingScreenSpawner::I().IsLoadingScreenActive());
    EXPECT_FALSE(LoadingScreenManager::I()->IsLoading());
    EXPECT_FALSE(Scenes::FindObject("page"));
}

TEST_F(ScenesTest, GamesLieInScenesOfTheirOwn) {
    const std::pair<const char*, SceneIndex> games[] = {
        {"Word PIÑATA", SceneIndex::WordPinatas},
        {"Monkey Words", SceneIndex::WordBuilding},
        {"Pinata Party", SceneIndex::PartyTime},
        {"Hungry Cloud", SceneIndex::VavoroVazur},
        {"", SceneIndex::LessonsMap},
    };
    for (auto& [name, scene] : games)
        EXPECT_EQ(LoadingScreenManager::GetSceneOfGameName(name), scene) << name;
}

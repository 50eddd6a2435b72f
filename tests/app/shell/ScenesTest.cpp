#include "app/engagement/AttributionManager.h"
#include "app/films/GameContentDownloadManager.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/LoadingScreenEvents.h"
#include "app/shell/AppManager.h"
#include "app/shell/AudioManager.h"
#include "engine/device/Screen.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/draw/Display.h"
#include "engine/packages/ContentPackages.h"
#include "engine/sound/Mixer.h"
#include "tests/app/shell/ShellTest.h"

#include <malloc.h>
#include <sanitizer/allocator_interface.h>

namespace {

size_t MemoryInUse() {
#if __has_feature(address_sanitizer)
    return __sanitizer_get_current_allocated_bytes();
#else
    return mallinfo2().uordblks;
#endif
}

// May appear in any scene. Throws, keeps the loading screen open forever, or behaves.
class Troublemaker : public Script {
    void Created() override {
        int trouble = Random::Range(0, 6);
        if (trouble == 0) throw std::runtime_error("trouble");
        if (trouble < 3) LoadingScreenManager::I()->HoldOpen();
        if (trouble == 1) After(Random::Range(0.f, 2.f), [] { LoadingScreenManager::I()->ReleaseHold(); });
    }
};
COMPONENT(Troublemaker)

// Takes two seconds to get ready.
class Slowcoach : public Script {
    void Created() override {
        LoadingScreenManager::I()->HoldOpen();
        LoadingScreenManager::I()->HoldOpen();
        After(2, [] { LoadingScreenManager::I()->ReleaseHold(); });
    }
};
COMPONENT(Slowcoach)

class Holder : public Script {
    void Created() override { LoadingScreenManager::I()->HoldOpen(); }
};
COMPONENT(Holder)

class ScenesTest : public ShellTest {};

} // namespace

TEST_F(ScenesTest, TheAppNeverStaysBehindItsOverlay) {
    for (auto& scene : NamesOf(SceneIndex()).All()) WriteScene(std::string(scene.name), "<Troublemaker/>");
    LogIn();
    AppManager::I();

    for (int round = 0; round < 60; ++round) {
        auto scene = SceneIndex(Random::Range(0, 12));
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
            Load(scene, LoadingScreenVariant(Random::Range(0, 6)));
        }
        if (Random::Range(0, 3) == 0) MainLoop::FocusChanged(Random::Range(0, 2) == 0);
        Frames(Random::Range(1, 400));
    }
    Seconds(40); // longer than a scene can hold the loading screen open
    EXPECT_FALSE(IsCovered());
    EXPECT_FALSE(LoadingScreenManager::I()->IsLoading());
    EXPECT_FALSE(Scenes::FindObject("page"));
}

TEST_F(ScenesTest, ASceneHoldsTheOverlayUntilItIsReady) {
    WriteScene("FTUE", "<Slowcoach/>");
    WriteScene("Lessons", "<Holder/>");
    int closings = 0;
    LoadingScreenEvents::ClosingLoadingScreen.Add(*LoadingScreenManager::I(), [&] { ++closings; });

    Load(SceneIndex::FTUE);
    Seconds(1.5);
    EXPECT_EQ(Active(), SceneIndex::FTUE);
    EXPECT_EQ(closings, 0);
    EXPECT_TRUE(LoadingScreenManager::I()->IsLoading());
    Seconds(2);
    EXPECT_EQ(closings, 1);

    Load(SceneIndex::Lessons);
    Seconds(5);
    EXPECT_EQ(closings, 1);
    Load(SceneIndex::LessonsMap);
    Seconds(2);
    EXPECT_EQ(closings, 2) << "a hold ends with its scene";

    Load(SceneIndex::Lessons);
    Seconds(29);
    EXPECT_EQ(closings, 2);
    Seconds(5);
    EXPECT_EQ(closings, 3) << "a hold also ends after a time limit";
    EXPECT_TRUE(HasLogged("Scene 'Lessons' has held the loading screen open for too long"));
    EXPECT_FALSE(LoadingScreenManager::I()->IsLoading());
}

TEST_F(ScenesTest, ClosingTheOverlayWaitsUntilItHasGone) {
    LoadingScreenManager::I()->ShowLoadingAnimation();
    Seconds(1);
    EXPECT_TRUE(IsCovered());
    for (int times = 0; times < 2; ++times) { // by the second time, it's already gone
        Finish(LoadingScreenSpawner::I().HideLoadingScreen());
        EXPECT_FALSE(IsCovered());
    }
}

TEST_F(ScenesTest, TheSceneThatWasAskedForLastStays) {
    // This load takes longer than the next one.
    LoadingScreenManager::I()->LoadSceneWithOrientationChange(SceneIndex::Lessons).Forget();
    Frames(3);
    Load(SceneIndex::GrownupZone);
    Seconds(8);
    EXPECT_EQ(Active(), SceneIndex::GrownupZone);
    EXPECT_FALSE(Screen::IsLandscape());
    EXPECT_FALSE(IsCovered());

    LoadingScreenManager::I()->LoadDownloadableScene("Nowhere", QvColor::Blue).Forget();
    Seconds(8);
    EXPECT_EQ(Active(), SceneIndex::LessonsMap) << "the map opens if the game isn't on the device";
    EXPECT_FALSE(IsCovered());
}

TEST_F(ScenesTest, InAWindowPagesKeepTheOrientationThatTheyAreMadeFor) {
    SimulatedDevice::I().isHandheld = false;
    std::filesystem::create_directories(folder / "UI");
    struct {
        Vector2 window;
        SceneIndex scene;
        const char* settings;
    } cases[] = {
        {{1920, 1080}, SceneIndex::GrownupZone, "WindowPortrait"},
        {{1920, 1080}, SceneIndex::Lessons, "PhoneLandscape"},
        {{1920, 1080}, SceneIndex::FTUE, "PhoneLandscape"},
        {{600, 1080}, SceneIndex::Lessons, "WindowLandscape"},
        {{600, 1080}, SceneIndex::GrownupZone, "PhonePortrait"},
        {{600, 1080}, SceneIndex::LessonsMap, "PhonePortrait"},
        {{960, 1040}, SceneIndex::LessonsMap, "WindowPortrait"},
    };
    for (auto& [window, scene, settings] : cases) {
        Write(fmt::format("UI/{}.xml", settings), "<PanelSettings/>");
        Display::Resize(window);
        Load(scene);
        Seconds(2);
        EXPECT_FALSE(IsCovered()) << "a window can't be rotated, so nothing waits for that";
        EXPECT_EQ(Display::Size(), window);
        EXPECT_EQ(ThemeManager::GetCalculatedPanelSettings()->name, settings);
    }
}

TEST_F(ScenesTest, TheWayBackLeadsToTheMapThatTheChildCameFrom) {
    const auto mapAfter = [this](std::initializer_list<SceneIndex> scenes) {
        for (SceneIndex scene : scenes) {
            Load(scene);
            Seconds(3);
        }
        return LoadingScreenManager::I()->Map();
    };
    EXPECT_EQ(mapAfter({SceneIndex::OlderMap, SceneIndex::Lessons, SceneIndex::PartyTime}),
              SceneIndex::OlderMap);
    EXPECT_EQ(mapAfter({SceneIndex::AppStart, SceneIndex::FTUE}), SceneIndex::LessonsMap)
        << "another family may have logged in";
}

TEST_F(ScenesTest, AGameComesFromAServerAndOpensBehindARainbow) {
    const std::filesystem::path party = folder / "packages/Party/Scenes";
    std::filesystem::create_directories(party);
    std::ofstream(party / "Party.xml") << "<Scene><Object name='balloon'/></Scene>";
    const MemberServer packages{{.packages = folder / "packages", .now = Clock::UnixMilliseconds}};
    ContentPackages::Address = packages.Url() + "packages/";

    EXPECT_TRUE(Finish(GameContentDownloadManager::Instance().DownloadGameAsync("Party", {}, {})));
    LoadingScreenManager::I()->LoadDownloadableScene("Party", QvColor::Blue).Forget();
    Frames(3);
    EXPECT_TRUE(IsCovered());
    Seconds(8);
    EXPECT_TRUE(Scenes::FindObject("balloon"));
    EXPECT_FALSE(IsCovered());
}

TEST_F(ScenesTest, LeaveNothingBehind) {
    auto memoryAfter = [&](int changes) {
        for (int i = 0; i < changes; ++i) {
            Load(SceneIndex(i % 12), LoadingScreenVariant(i % 6));
            Seconds(i % 6 == 0 ? 6 : 2);
        }
        std::vector<std::string>().swap(log);
        return MemoryInUse();
    };
    const size_t early = memoryAfter(24);
    EXPECT_LT(memoryAfter(48), early + 5000);
}

TEST_F(ScenesTest, GamesHaveScenesOfTheirOwn) {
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

TEST_F(ScenesTest, TheNormalLevelOfMusicOutlivesAManagerThatMutedIt) {
    Mixer::SetLevel("musicVolume", -5);
    Object::New("Audio")->Add<AudioManager>();
    AudioManager::Instance()->DuckMusicToMute();
    Object::New("Audio")->Add<AudioManager>();
    Frames(2);
    EXPECT_EQ(Scenes::FindAll<AudioManager>().size(), 1u);
    AudioManager::Instance()->DuckMusic(-10);
    EXPECT_EQ(Mixer::Level("musicVolume"), -15);
    AudioManager::Instance()->UnDuckMusic();
    EXPECT_EQ(Mixer::Level("musicVolume"), -5);
}

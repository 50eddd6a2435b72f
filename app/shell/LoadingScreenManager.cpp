#include "app/shell/LoadingScreenManager.h"

#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/events/LoadingScreenEvents.h"
#include "app/shell/AppManager.h"
#include "app/shell/LoadingScreenSpawner.h"
#include "app/shell/LogUtil.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/device/Screen.h"
#include "engine/motion/Tween.h"

COMPONENT(LoadingScreenManager)

class LoadingScreenManager::Loading {
public:
    explicit Loading(int& c) : count(c) { ++count; }
    ~Loading() { --count; }
    Loading(const Loading&) = delete;

private:
    int& count;
};

void LoadingScreenManager::Fields(Archive& archive) {
    Singleton::Fields(archive);
    archive("loadingScreenTipGroups", loadingScreenTipGroups);
    archive("noChildInfoLoadingScreenTipGroup", noChildInfoLoadingScreenTipGroup);
}

void LoadingScreenManager::SpawnLoadingScreen(LoadingScreenVariant variant) {
    auto group = noChildInfoLoadingScreenTipGroup;
    auto child = UserManager::Instance().CurrentChild();
    if (child && !child->childsName.empty()) // the tips speak of it by name
        group = loadingScreenTipGroups.at(size_t(Random::Range(0, int(loadingScreenTipGroups.size()))));
    LoadingScreenSpawner::I().SpawnLoadingScreen(variant, group->category, group->GetRandomTip(),
                                                 variant == LoadingScreenVariant::DefaultNoMinimumTime);
}

void LoadingScreenManager::SpawnRainbow(QvColor color) {
    LoadingScreenSpawner::I().SpawnLoadingScreen(LoadingScreenVariant::Rainbow,
                                                 LoadingScreenLabelCategory::TryDoing, "", false, color);
}

Task<> LoadingScreenManager::LoadScene(SceneIndex sceneToLoad, Scenes::Mode loadMode, bool loadAsync,
                                       LoadingScreenVariant variant) {
    LogUtil::Log("Loading scene " + EnumName(sceneToLoad), LogContext::SceneManagement);
    if (int(sceneToLoad) < 0 || int(sceneToLoad) >= Scenes::Count()) {
        Log::Error("Scene {0} with index {1} is not in range of the scenes in build", EnumName(sceneToLoad),
                   int(sceneToLoad));
        co_return;
    }
    std::optional<Loading> loading;
    int load = ++newestLoad;
    SpawnLoadingScreen(variant);
    co_await SetScreenOrientation(sceneToLoad);
    co_await LoadingScreenSpawner::I().WaitForLoadingScreenToOpen();

    if (loadAsync) loading.emplace(loadsUnderWay);
    loadingTimer = variant == LoadingScreenVariant::Default ? Clock::Time() + MinLoadingTime : -1;
    if (loadMode == Scenes::Mode::Replace) Tweens::StopAll();
    co_await Finished(Scenes::Load(int(sceneToLoad), loadMode));
    co_await HoldsReleased();
    Close(load);
}

// The overlay belongs to the newest load.
void LoadingScreenManager::Close(int load) {
    if (load == newestLoad) LoadingScreenEvents::ClosingLoadingScreen();
}

// Loads end in the order in which they began, and all who wait go on after the last one.
Task<> LoadingScreenManager::Finished(SceneLoad load) {
    lastLoad = load;
    co_await Until([this] { return lastLoad.IsDone() && Clock::Time() >= loadingTimer; });
    LogUtil::Log("Finished load operation", LogContext::SceneManagement);
    co_await NextFrame(); // the new scene's scripts start, and may hold the overlay open
}

Task<> LoadingScreenManager::LoadSceneWithOrientationChange(SceneIndex scene) {
    Loading loading(loadsUnderWay);
    int load = ++newestLoad;
    SpawnLoadingScreen(LoadingScreenVariant::Default);
    co_await LoadingScreenSpawner::I().WaitForLoadingScreenToOpen();
    loadingTimer = -1;

    bool turnsAfterwards = scene == SceneIndex::GrownupZone;
    if (!turnsAfterwards) {
        co_await SetScreenOrientation(scene);
        co_await Delay(500);
    }
    Tweens::StopAll();
    co_await Finished(Scenes::Load(int(scene)));
    if (turnsAfterwards) {
        co_await SetScreenOrientation(scene);
        co_await Delay(500);
    }
    co_await HoldsReleased();
    Close(load);
}

Task<> LoadingScreenManager::LoadWithRainbowTransition(SceneIndex scene, QvColor color) {
    Loading loading(loadsUnderWay);
    SpawnRainbow(color);
    co_await LoadBehindRainbow(EnumName(scene));
}

Task<> LoadingScreenManager::LoadWithRainbowTransition(SceneIndex scene, TaskType taskType) {
    LoadingScreenSpawner::I().SpawnRainbowLoadingScreen(taskType);
    co_await LoadBehindRainbow(EnumName(scene));
}

Task<> LoadingScreenManager::LoadDownloadableScene(std::string sceneKey, QvColor color) {
    {
        Loading loading(loadsUnderWay);
        SpawnRainbow(color);
        if (co_await LoadBehindRainbow(sceneKey)) co_return;
    }
    Log::Error("The downloadable scene '{}' could not be loaded", sceneKey);
    co_await LoadScene(SceneIndex::LessonsMap, Scenes::Mode::Replace, true, LoadingScreenVariant::Default);
}

Task<bool> LoadingScreenManager::LoadBehindRainbow(std::string scene) {
    int load = ++newestLoad;
    co_await LoadingScreenSpawner::I().WaitForLoadingScreenToOpen();
    loadingTimer = -1;
    Tweens::StopAll();
    SceneLoad operation = Scenes::Load(scene);
    co_await Finished(operation);
    bool isThere = co_await operation.Done();
    if (isThere) co_await HoldsReleased();
    if (isThere) Close(load);
    co_return isThere;
}

Task<> LoadingScreenManager::SetScreenOrientation(SceneIndex scene) {
    using enum ScreenOrientation;
    bool isFree = scene == SceneIndex::AppStart || (scene == SceneIndex::FTUE && AppManager::IsTablet());
    if (isFree) {
        Screen::AllowAll();
        co_return;
    }
    bool isUpright = scene == SceneIndex::GrownupZone || scene == SceneIndex::FTUE;
    if (isUpright)
        Screen::Allow({Portrait, PortraitUpsideDown});
    else
        Screen::Allow({LandscapeLeft, LandscapeRight});

    QVUIOrientation target = isUpright ? QVUIOrientation::Portrait : QVUIOrientation::Landscape;
    auto isTurned = [target] { return DeviceOrientationUtility::DetectDeviceOrientation() == target; };
    if (isTurned()) co_return;
    co_await Wait{.milliseconds = OrientationChangeTimeout * 1000, .until = isTurned};
    if (!isTurned())
        Log::Warning("Time-out when attempting to change orientation {0} to {1} for scene {2}",
                     EnumName(Screen::Orientation()), EnumName(target), EnumName(scene));
    LogUtil::Log("Set orientation for scene " + EnumName(scene) + ": " + EnumName(target),
                 LogContext::SceneManagement);
}

void LoadingScreenManager::HoldOpen() {
    auto roots = Scenes::Active()->Roots();
    if (holder || roots.empty()) return;
    holder = roots.front();
    heldSince = Clock::UnscaledTime();
}

Task<> LoadingScreenManager::HoldsReleased() {
    co_await Until([this] { return !holder || Clock::UnscaledTime() - heldSince > LongestHold; });
    if (holder)
        Log::Error("Scene '{}' has held the loading screen open for too long", Scenes::Active()->name);
    holder = nullptr;
}

SceneIndex LoadingScreenManager::GetSceneOfGameName(const std::string& gameName) {
    static constexpr std::pair<const char*, SceneIndex> games[] = {
        {"hungry", SceneIndex::VavoroVazur},  {"space", SceneIndex::DozuzAvivu},
        {"phoneme", SceneIndex::PartyTime},   {"party", SceneIndex::PartyTime},
        {"pinata", SceneIndex::WordPinatas},  {"piñata", SceneIndex::WordPinatas},
        {"monkey", SceneIndex::WordBuilding}, {"building", SceneIndex::WordBuilding},
    };
    std::string name = Replace(LowerAscii(gameName), "Ñ", "ñ");
    for (auto& [part, scene] : games)
        if (name.find(part) != std::string::npos) return scene;
    return SceneIndex::LessonsMap;
}

#include "app/shell/LoadingScreenManager.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/base/LogUtil.h"
#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/LoadingScreenEvents.h"
#include "app/shell/AppManager.h"
#include "app/shell/LoadingScreenSpawner.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/draw/Picture.h"
#include "engine/motion/Tween.h"
#include "engine/packages/ContentPackages.h"

COMPONENT(LoadingScreenManager)

class LoadingScreenManager::LoadInProgress {
public:
    explicit LoadInProgress(int& loadsInProgress) : count(loadsInProgress) { ++count; }
    ~LoadInProgress() { --count; }
    LoadInProgress(const LoadInProgress&) = delete;

private:
    int& count;
};

void LoadingScreenManager::Fields(Archive& archive) {
    Singleton::Fields(archive);
    EACH_FIELD(archive, loadingScreenTipGroups, noChildInfoLoadingScreenTipGroup);
}

void LoadingScreenManager::SpawnLoadingScreen(LoadingScreenVariant variant) {
    auto group = noChildInfoLoadingScreenTipGroup;
    auto child = Users().CurrentChild();
    if (child) group = CollectionExtensions::GetRandomEntry(loadingScreenTipGroups);
    // Only AppStart uses DefaultNoMinimumTime. Its own loading screen may still be fading in, and then stays.
    const bool dontOverwrite = variant == LoadingScreenVariant::DefaultNoMinimumTime;
    LoadingScreenSpawner::I().SpawnLoadingScreen({.variant = variant,
                                                  .labelCategory = group->category,
                                                  .tipText = group->GetRandomTip(),
                                                  .childName = child ? child->childsName : "",
                                                  .gender = child ? child->childsGender : ""},
                                                 dontOverwrite);
}

static void SpawnRainbow(std::variant<QvColor, TaskType> color) {
    LoadingScreenSpawner::I().SpawnLoadingScreen(
        {.variant = LoadingScreenVariant::Rainbow, .rainbow = color});
}

Task<> LoadingScreenManager::LoadScene(SceneIndex sceneToLoad, Scenes::Mode loadMode, bool loadAsync,
                                       LoadingScreenVariant variant) {
    LogUtil::Log("Loading scene " + EnumName(sceneToLoad), LogContext::SceneManagement);
    if (int(sceneToLoad) < 0 || int(sceneToLoad) >= Scenes::Count()) {
        Log::Error("Scene {0} with index {1} is not in range of the scenes in build", EnumName(sceneToLoad),
                   int(sceneToLoad));
        co_return;
    }
    const int loadNumber = NextLoadNumber();
    SpawnLoadingScreen(variant);
    co_await SetScreenOrientation(sceneToLoad);
    co_await LoadingScreenSpawner::I().WaitForLoadingScreenToOpen();

    std::optional<LoadInProgress> inProgress; // while it has a value, IsLoading() counts this load
    if (loadAsync) inProgress.emplace(loadsInProgress);
    const double minimumTime = variant == LoadingScreenVariant::Default ? MinLoadingTime : 0;
    co_await Load(loadNumber, EnumName(sceneToLoad), loadMode, minimumTime);
    co_await WaitUntilReleased(loadNumber);
    co_await Close(loadNumber);
}

Task<> LoadingScreenManager::LoadSceneWithOrientationChange(SceneIndex scene) {
    LoadInProgress inProgress(loadsInProgress);
    const int loadNumber = NextLoadNumber();
    SpawnLoadingScreen(LoadingScreenVariant::Default);
    co_await LoadingScreenSpawner::I().WaitForLoadingScreenToOpen();

    // Rotates to landscape before loading the scene, but to portrait afterwards, so that no landscape scene
    // is ever laid out in portrait.
    const bool rotatesAfterwards = ThemeManager::OnlyOrientation(scene) == QVUIOrientation::Portrait;
    if (!rotatesAfterwards) co_await RotateScreen(loadNumber, scene);
    co_await Load(loadNumber, EnumName(scene));
    if (rotatesAfterwards) co_await RotateScreen(loadNumber, scene);
    co_await WaitUntilReleased(loadNumber);
    co_await Close(loadNumber);
}

// Does nothing if there's a newer load, which rotates the screen for its own scene.
Task<> LoadingScreenManager::RotateScreen(int loadNumber, SceneIndex scene) {
    if (loadNumber != newestLoad) co_return;
    co_await SetScreenOrientation(scene);
    co_await Delay(500);
}

void LoadingScreenManager::OpenLesson(int lessonIndex) {
    Child()->SetLastOpenedLessonIndex(lessonIndex);
    OpenScene(SceneIndex::Lessons);
}

SceneIndex LoadingScreenManager::Map() const {
    const auto scene = SceneIndex(Scenes::ActiveIndex());
    if (scene == SceneIndex::AppStart) return SceneIndex::LessonsMap; // the family is only just logging in
    const bool isMap = scene == SceneIndex::LessonsMap || scene == SceneIndex::OlderMap;
    return isMap ? scene : lastMap;
}

bool LoadingScreenManager::IsLeavingScene() const {
    if (lastStartedLoad < newestLoad) return true;
    return lastStartedLoad > 0 && !lastSceneLoad.IsDone();
}

Task<> LoadingScreenManager::LoadWithRainbowTransition(SceneIndex scene, QvColor color) {
    LoadInProgress inProgress(loadsInProgress);
    const int loadNumber = NextLoadNumber();
    SpawnRainbow(color);
    co_await LoadBehindRainbow(loadNumber, EnumName(scene));
    co_await Close(loadNumber);
}

Task<> LoadingScreenManager::LoadWithRainbowTransition(SceneIndex scene, TaskType taskType) {
    const int loadNumber = NextLoadNumber();
    SpawnRainbow(taskType);
    co_await LoadBehindRainbow(loadNumber, EnumName(scene));
    co_await Close(loadNumber);
}

Task<> LoadingScreenManager::LoadDownloadableScene(std::string sceneKey, QvColor color) {
    if (co_await TryToOpenDownloadableScene(sceneKey, color)) co_return;
    Log::Error("The downloadable scene '{}' could not be loaded", sceneKey);
    co_await LoadScene(Map(), Scenes::Mode::Replace, /*loadAsync*/ true, LoadingScreenVariant::Default);
}

// Returns false if the scene can't be opened. The caller then has to open another one, or the loading screen
// would stay.
Task<bool> LoadingScreenManager::TryToOpenDownloadableScene(std::string sceneKey, QvColor color) {
    LoadInProgress inProgress(loadsInProgress);
    const int loadNumber = NextLoadNumber();
    SpawnRainbow(color);
    if (!ContentPackages::I().IsComplete(sceneKey)) co_return false;
    if (!co_await LoadBehindRainbow(loadNumber, sceneKey)) co_return false;
    co_await WaitUntilReleased(loadNumber);
    co_await Close(loadNumber);
    co_return true;
}

Task<bool> LoadingScreenManager::LoadBehindRainbow(int loadNumber, std::string scene) {
    co_await LoadingScreenSpawner::I().WaitForLoadingScreenToOpen();
    co_return co_await Load(loadNumber, scene);
}

// Skips a scene if a later one has already begun to load, for example while the screen was rotating. Each
// caller waits for the scene that began to load last, and gets its result.
Task<bool> LoadingScreenManager::Load(int loadNumber, std::string scene, Scenes::Mode mode,
                                      double minimumTime) {
    if (loadNumber > lastStartedLoad) {
        if (mode == Scenes::Mode::Replace) Tweens::StopAll();
        lastStartedLoad = loadNumber;
        lastSceneLoad = Scenes::Load(scene, mode);
        earliestClose = Clock::UnscaledTime() + minimumTime;
    }
    co_await Until([this] { return lastSceneLoad.IsDone() && Clock::UnscaledTime() >= earliestClose; });
    LogUtil::Log("Finished load operation", LogContext::SceneManagement);
    const bool isLoaded = co_await lastSceneLoad.Done();
    lastMap = Map();
    co_await NextFrame(); // the new scene's scripts start now and may hold the overlay open
    co_return isLoaded;
}

Task<> LoadingScreenManager::WaitUntilReleased(int loadNumber) {
    co_await Until([this] { return !hold || Clock::UnscaledTime() - heldSince > MaxHoldTime; });
    if (!hold || loadNumber != newestLoad) co_return; // the hold may belong to the newer load's scene
    Log::Error("Scene '{}' has held the loading screen open for too long", Scenes::Active()->name);
    ReleaseHold();
}

// Closes the overlay, unless a newer load still needs it.
Task<> LoadingScreenManager::Close(int loadNumber) {
    co_await NextFrame(); // lets the scene be drawn once
    co_await Wait{.milliseconds = MaxHoldTime * 1000, .until = [] { return !Picture::AreLoading(); }};
    if (loadNumber == newestLoad) LoadingScreenEvents::ClosingLoadingScreen();
}

Task<> LoadingScreenManager::SetScreenOrientation(SceneIndex scene) {
    using enum ScreenOrientation;
    if (!Device::I().CanBeTurned()) co_return;
    const bool isOnboardingOnTablet = IsOnboarding(scene) && AppManager::IsTablet();
    if (scene == SceneIndex::AppStart || isOnboardingOnTablet) {
        Screen::AllowAll();
        co_return;
    }
    // Scenes that support both orientations are shown in landscape, except for onboarding on phones.
    const bool isPortrait =
        ThemeManager::OnlyOrientation(scene) == QVUIOrientation::Portrait || IsOnboarding(scene);
    if (isPortrait)
        Screen::Allow({Portrait, PortraitUpsideDown});
    else
        Screen::Allow({LandscapeLeft, LandscapeRight});

    const QVUIOrientation target = isPortrait ? QVUIOrientation::Portrait : QVUIOrientation::Landscape;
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
    if (hold) return;
    hold = Object::New("Loading Screen Hold");
    heldSince = Clock::UnscaledTime();
}

void LoadingScreenManager::ReleaseHold() {
    if (hold) hold->Destroy();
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

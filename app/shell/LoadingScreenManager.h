// LoadingScreenManager: changes scenes behind an overlay, and rotates the screen if the next scene needs it.
#pragma once

#include "app/base/SceneIndex.h"
#include "app/base/Singleton.h"
#include "app/qvui/QvColor.h"
#include "app/shell/LoadingScreenTipGroupSO.h"
#include "engine/scene/Scenes.h"

enum class TaskType : int32_t;

class LoadingScreenManager : public Singleton<LoadingScreenManager> {
public:
    // loadAsync only decides whether IsLoading() counts this load.
    Task<> LoadScene(SceneIndex sceneToLoad, Scenes::Mode loadMode, bool loadAsync,
                     LoadingScreenVariant variant);
    // Replaces all other scenes with this one. Returns immediately.
    void OpenScene(SceneIndex scene, LoadingScreenVariant variant = LoadingScreenVariant::Default) {
        LoadScene(scene, Scenes::Mode::Replace, /*loadAsync*/ true, variant).Forget();
    }
    // Opens a lesson, or the guides for grown-ups if the index is GrownupGuideUtil::LessonIndex.
    void OpenLesson(int lessonIndex);
    // The map the child is on, or was last on: LessonsMap or OlderMap.
    SceneIndex Map() const;
    void OpenMap() { OpenScene(Map()); }
    // For changes between landscape and portrait scenes, such as the map and the pages for grown-ups.
    Task<> LoadSceneWithOrientationChange(SceneIndex scene);
    // These two don't wait for a hold, because lessons and games are ready right away.
    Task<> LoadWithRainbowTransition(SceneIndex scene, QvColor color);
    Task<> LoadWithRainbowTransition(SceneIndex scene, TaskType taskType); // doesn't count for IsLoading
    // Loads a scene from its content package, or opens the map if the package isn't on the device.
    Task<> LoadDownloadableScene(std::string sceneKey, QvColor color);

    // Shows the overlay with a tip, without loading anything. It closes after the next load.
    void ShowLoadingAnimation() { SpawnLoadingScreen(LoadingScreenVariant::Default); }
    bool IsLoading() const { return loadsInProgress > 0; }
    // Whether another scene is about to replace the current one.
    bool IsLeavingScene() const;

    // Keeps the overlay open while a scene gets ready. The hold ends with the scene, or after a time limit.
    void HoldOpen();
    void ReleaseHold();

    static SceneIndex GetSceneOfGameName(const std::string& gameName);

    void Fields(Archive& archive) override;

private:
    static constexpr double OrientationChangeTimeout = 5, MinLoadingTime = 4, MaxHoldTime = 30; // seconds

    class LoadInProgress; // counted for IsLoading() until it's destroyed, even if the load fails

    int NextLoadNumber() { return ++newestLoad; }
    void SpawnLoadingScreen(LoadingScreenVariant variant);
    Task<> SetScreenOrientation(SceneIndex scene);
    Task<> RotateScreen(int loadNumber, SceneIndex scene);
    Task<bool> TryToOpenDownloadableScene(std::string sceneKey, QvColor color);
    Task<bool> LoadBehindRainbow(int loadNumber, std::string scene);
    Task<bool> Load(int loadNumber, std::string scene, Scenes::Mode mode = Scenes::Mode::Replace,
                    double minimumTime = 0);
    Task<> WaitUntilReleased(int loadNumber);
    Task<> Close(int loadNumber);

    std::vector<Asset<LoadingScreenTipGroupSO>> loadingScreenTipGroups;
    Asset<LoadingScreenTipGroupSO> noChildInfoLoadingScreenTipGroup;

    SceneIndex lastMap = SceneIndex::LessonsMap;
    int loadsInProgress = 0;
    // Loads are numbered in the order in which they're requested.
    int newestLoad = 0;
    int lastStartedLoad = 0; // the last one that began to load its scene
    SceneLoad lastSceneLoad;
    double earliestClose = 0; // when the overlay may close
    Ref<Object> hold;         // an object in the scene that's holding the overlay open, if any
    double heldSince = 0;
};

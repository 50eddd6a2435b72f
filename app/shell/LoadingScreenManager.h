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
    Task<> LoadScene(SceneIndex sceneToLoad, Scenes::Mode loadMode, bool loadAsync,
                     LoadingScreenVariant variant); // loadAsync: whether this counts for IsLoading
    // Replaces all other scenes with this one. Returns immediately.
    void OpenScene(SceneIndex scene, LoadingScreenVariant variant = LoadingScreenVariant::Default) {
        LoadScene(scene, Scenes::Mode::Replace, /*loadAsync*/ true, variant).Forget();
    }
    // Opens a lesson, or the guides for grown-ups if the index is GrownupGuideUtil::LessonIndex.
    void OpenLesson(int lessonIndex);
    // The map the child is on, or was last on: LessonsMap or OlderMap.
    SceneIndex Map() const;
    void OpenMap() { OpenScene(Map()); }
    Task<> LoadSceneWithOrientationChange(SceneIndex scene);
    // These two don't wait for a hold, because lessons and games are ready right away.
    Task<> LoadWithRainbowTransition(SceneIndex scene, QvColor color);
    Task<> LoadWithRainbowTransition(SceneIndex scene, TaskType taskType); // doesn't count for IsLoading
    // Loads a scene from its content package, or opens the map if the package isn't on the device.
    Task<> LoadDownloadableScene(std::string sceneKey, QvColor color);

    // Shows the overlay with a tip, without loading anything.
    void ShowLoadingAnimation() { SpawnLoadingScreen(LoadingScreenVariant::Default); }
    bool IsLoading() const { return loadsUnderWay > 0; }
    // Whether another scene is about to replace the current one.
    bool IsLeavingScene() const;

    // Keeps the overlay open while a scene gets ready. The hold ends with the scene, or after a time limit.
    void HoldOpen();
    void ReleaseHold();

    static SceneIndex GetSceneOfGameName(const std::string& gameName);

    void Fields(Archive& archive) override;

private:
    static constexpr double OrientationChangeTimeout = 5, MinLoadingTime = 4, MaxHoldTime = 30; // seconds

    class Loading; // counts a load as in progress until it ends, even if it fails

    int NextLoad() { return ++newestLoad; }
    void SpawnLoadingScreen(LoadingScreenVariant variant);
    Task<> SetScreenOrientation(SceneIndex scene);
    Task<> RotateScreen(int load, SceneIndex scene);
    Task<bool> TryDownloadableScene(std::string sceneKey, QvColor color);
    Task<bool> LoadBehindRainbow(int load, std::string scene);
    Task<bool> Load(int load, std::string scene, Scenes::Mode mode = Scenes::Mode::Replace,
                    double minimumTime = 0);
    Task<> WaitForHold(int load);
    Task<> Close(int load);

    std::vector<Asset<LoadingScreenTipGroupSO>> loadingScreenTipGroups;
    Asset<LoadingScreenTipGroupSO> noChildInfoLoadingScreenTipGroup;

    SceneIndex lastMap = SceneIndex::LessonsMap;
    int loadsUnderWay = 0;
    int newestLoad = 0;      // the last load requested
    int lastStartedLoad = 0; // the last one that began to load its scene
    SceneLoad lastSceneLoad;
    double earliestClose = 0; // when the overlay may close
    Ref<Object> hold;         // an object in the scene that's holding the overlay open, if any
    double heldSince = 0;
};

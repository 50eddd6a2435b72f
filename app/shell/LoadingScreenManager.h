// LoadingScreenManager: changes scenes behind an overlay, and turns the screen as the next scene wants it.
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
                     LoadingScreenVariant variant);
    // Loads a scene in place of the others. The caller goes on at once.
    void OpenScene(SceneIndex scene, LoadingScreenVariant variant = LoadingScreenVariant::Default) {
        LoadScene(scene, Scenes::Mode::Replace, true, variant).Forget();
    }
    // Opens a lesson, or the guides for grown-ups: GrownupGuideUtil::LessonIndex.
    void OpenLesson(int lessonIndex);
    // The map on which the child is, or was last: today's, or the one of the app's first years.
    SceneIndex Map() const;
    void OpenMap() { OpenScene(Map()); }
    Task<> LoadSceneWithOrientationChange(SceneIndex scene);
    // These two wait for no hold: lessons and games are there at once.
    Task<> LoadWithRainbowTransition(SceneIndex scene, QvColor color);
    Task<> LoadWithRainbowTransition(SceneIndex scene, TaskType taskType);
    // A scene whose content package is on the device. Without it the map is loaded.
    Task<> LoadDownloadableScene(std::string sceneKey, QvColor color);

    // The overlay with a tip, without loading anything.
    void ShowLoadingAnimation() { SpawnLoadingScreen(LoadingScreenVariant::Default); }
    bool IsLoading() const { return loadsUnderWay > 0; }
    // Whether another scene is about to take the place of the one on show.
    bool IsLeavingScene() const { return newestLoad > lastBegun || (lastBegun > 0 && !lastLoad.IsDone()); }

    // A scene that needs time to get ready keeps the overlay up. The hold ends with the scene, or after a
    // while.
    void HoldOpen();
    void ReleaseHold();

    static SceneIndex GetSceneOfGameName(const std::string& gameName);

    void Fields(Archive& archive) override;

private:
    static constexpr double OrientationChangeTimeout = 5, MinLoadingTime = 4, LongestHold = 30; // seconds

    class Loading; // counts a load as under way until it ends, however it does

    void SpawnLoadingScreen(LoadingScreenVariant variant);
    Task<> SetScreenOrientation(SceneIndex scene);
    Task<> Turn(int load, SceneIndex scene);
    Task<bool> LoadBehindRainbow(int load, std::string scene);
    Task<bool> Load(int load, std::string scene, Scenes::Mode mode = Scenes::Mode::Replace,
                    double minimumTime = 0);
    Task<> WaitForHold(int load);
    Task<> Close(int load);

    std::vector<Asset<LoadingScreenTipGroupSO>> loadingScreenTipGroups;
    Asset<LoadingScreenTipGroupSO> noChildInfoLoadingScreenTipGroup;

    SceneIndex lastMap = SceneIndex::LessonsMap;
    int loadsUnderWay = 0;
    int newestLoad = 0, lastBegun = 0; // numbers of the last load asked for, and of the last one begun
    SceneLoad lastLoad;
    double loadingTimer = 0; // when the overlay has been up long enough
    Ref<Object> hold;        // an object of the scene that holds the overlay open; none: nobody does
    double heldSince = 0;
};

// LessonsMapManager: the map's world. It places the stones and opens the map the way the previous scene
// requested.
#pragma once

#include "app/map/LessonStone.h"
#include "app/map/LessonsMapMiddleware.h"
#include "app/map/RewardsFlowManager.h"
#include "app/map_pages/MapCover.h"
#include "app/user/UserManager.h"
#include "engine/scene/ObjectTemplate.h"

class IntroVideoManager;
class MapCameraManager;
class MapFog;
class MapFriends;
class MapInputManager;
class MapMusicManager;
class PathManager;
class SignpostManager;
enum class MapTab : int32_t;

class LessonsMapManager : public Script {
public:
    void BuildFullMap(FullMapInfo newInfo);

    void Fields(Archive& archive) override;

private:
    static constexpr float LessonOneCameraOffsetX = -0.5f, LessonOneZoom = 0.85f;

    void Started() override;
    void Subscribe();
    void WelcomeNewFamily();

    // --- Building ---

    void BuildStones();
    void OpenInInitialState();
    void BeginGifts();
    void BeginJump();
    float GetBestRewardsCameraPosY() const;
    void ShowSpotlight(); // shows new families what to tap first
    void ShowLessonOneSpotlight();
    void ShowPin();

    // --- Updates about the child ---

    void OnAppGainedFocus();
    void OnUserUpdated();
    void Reload();

    // Once all lessons are done, the child stays at the last one.
    size_t CurrentIndex() const {
        return std::min(size_t(info.CurrentStoneIndex), info.StonesInfo.size() - 1);
    }
    const StonePlacementInfo& CurrentInfo() const { return info.StonesInfo[CurrentIndex()]; }
    Ref<LessonStone> CurrentStone() const { return allStones[CurrentIndex()]; }
    // Where the line to the current stone begins.
    size_t PreviousIndex() const { return size_t(std::max(info.TransitionFromIndex, 0)); }
    RewardsFlowManager::StoneTransition TransitionToCurrentStone() const;

    // --- After gifts or a jump ---

    void OnRewardsComplete();
    void CheckForReviewRequest();
    void ResetInputManagerMasks();
    void LetEverythingBeTapped();

    void OnTabPressed(MapTab tab);
    void DismissPrereaderOverlay();

    Ref<LessonsMapMiddleware> middleware;
    Ref<Object> mapParent, buttonParent, lessonOneSpotlight;
    Ref<MapFriends> friends;
    Ref<MapFog> fog;
    Ref<PathManager> pathManager;
    Ref<MapCameraManager> cameraManager;
    Ref<RewardsFlowManager> rewardsFlowManager;
    Ref<MapInputManager> inputManager;
    Ref<MapMusicManager> mapMusicManager;
    Ref<SignpostManager> signpostManager;
    Ref<IntroVideoManager> introVideoManager;
    Asset<ObjectTemplate> stonePrefab;

    FullMapInfo info;
    ChildHandle player;
    std::vector<Ref<LessonStone>> allStones;
    Held<MapCover> cover;          // held during gifts, a jump or the survey
    bool isAwaitingUpdate = false; // from returning to the app until the first update
    float heightOnReturn = 0;      // the camera's height when returning
    bool hasDeferredReload = false;
};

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
    // Replaces the whole map. LessonsMapManager does so itself at the start and after updates about the
    // child.
    void BuildFullMap(FullMapInfo newInfo);

    void Fields(Archive& archive) override;

private:
    static constexpr float LessonOneCameraOffsetX = -0.5f, LessonOneZoom = 0.85f;

    void Started() override;
    void Subscribe();
    void AskForNotificationsAfterIntro();

    // --- Building ---

    void BuildStones();
    void OpenInInitialState();
    void BeginGifts();
    void BeginJump(); // for LessonMapInitialState::SkipAhead, after a placement
    float GetBestRewardsCameraPosY() const;
    void ShowSpotlight(); // shows new families what to tap first
    void ShowLessonOneSpotlight();
    void ShowPin(); // marks the child's stone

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
    void HandleClosedLessonSurvey();
    void CheckForReviewRequest();
    void ResetInputManagerMasks(); // uncovers the map and gives it back to the child
    void LetEverythingBeTapped();

    void OnTabPressed(MapTab tab);
    void DismissPrereaderOverlay(); // after the callout for children who don't know any letters yet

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
    ChildHandle shownChild;
    std::vector<Ref<LessonStone>> allStones;
    Held<MapCover> cover;          // held from the start of gifts or a jump until any survey has closed
    bool isAwaitingUpdate = false; // from returning to the app until the first update
    float heightOnReturn = 0;      // the camera's height when returning
    bool hasDeferredReload = false;
};

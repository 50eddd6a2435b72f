// LessonsMapManager: the world of the map. It lays the stones, opens the map as the last scene has left it,
// and follows the child from then on.
//
// Only one thing happens at a time: gifts, a jump and the survey have the map to themselves.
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
    enum class State { Open, Gifts, Jump, Survey };

    static constexpr float LessonOneCameraOffsetX = -0.5f, LessonOneZoom = 0.85f;
    static constexpr double LongestWaitForGuides = 3000; // in milliseconds

    void Started() override { Begin().Forget(); }
    void Frame() override;
    Task<> Begin();
    void Subscribe();
    void WelcomeNewFamily();

    // --- Building ---

    void BuildStones();
    void OpenAsAsked();
    void BeginGifts();
    void BeginJump();
    float GetBestRewardsCameraPosY() const;
    void ShowSpotlight(); // tells a new family what to tap first
    void ShowLessonOneSpotlight();
    void ShowPin();

    // --- Following the child ---

    // The child's state as the map shows it. The map is built anew as soon as the child has changed.
    struct ChildOnMap {
        ChildHandle child;
        int lesson = -1, avatar = 0;
        bool waitsForTomorrow = false;
        bool operator==(const ChildOnMap&) const = default;
        // Unless a sync has taken her off the family, or brought what she has done on another device.
        bool IsAtSameLesson() const { return child == Child() && lesson == child->CurrentLessonIndex(); }
    };
    static ChildOnMap ChildNow();
    void Reload(bool goesToCurrentStone);

    const StonePlacementInfo& CurrentInfo() const { return info.StonesInfo[size_t(info.CurrentStoneIndex)]; }
    Ref<LessonStone> CurrentStone() const { return allStones[size_t(info.CurrentStoneIndex)]; }
    // From which the line to the current stone is drawn.
    size_t PreviousIndex() const { return size_t(std::max(info.TransitionFromIndex, 0)); }
    RewardsFlowManager::Way WayToCurrentStone() const;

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
    ChildOnMap shown;
    std::vector<Ref<LessonStone>> allStones;
    State state = State::Open;
    Held<MapCover> cover; // while it isn't open
};

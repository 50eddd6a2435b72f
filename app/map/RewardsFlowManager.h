// RewardsFlowManager: runs what happens on the map after a lesson, from the gifts to the next stone, and the
// jump after a placement.
#pragma once

#include "app/map/LessonStone.h"
#include "app/map/RewardsGiftboxManager.h"

class AllLessonsCompleteManager;
class LessonMapManager;
class MapMusicManager;
class PathManager;

class RewardsFlowManager : public Script {
public:
    static constexpr float SkipAheadThreshold = 20; // in stones

    struct StoneTransition { // from one stone to another; after the last lesson, both are the same
        Ref<LessonStone> previousButton, currentButton; // where the child was, and where she's going
        float pathStart = 0, pathDestination = 0;       // positions as in PathManager

        float Distance() const { return pathDestination - pathStart; }
        bool IsLong() const { return Distance() >= SkipAheadThreshold; }
    };

    // Both run in the background, and report their start and end through LessonsMapEvents.
    void StartRewardsSequence(const std::vector<RewardsGiftboxInfo>& rewardsData,
                              const std::vector<RewardsGrownupGuideCardInfo>& rewardsGrownupGuideCardData,
                              const StoneTransition& newTransition);
    void StartSkipAheadSequence(const StoneTransition& newTransition);

    void Fields(Archive& archive) override;

private:
    static constexpr float WakeupTimerDuration = 0.5f, WaitBeforeMovingCardsDuration = 1,
                           WaitBeforeMovingPathDuration = 0.75f, WaitBeforePlayingStoneCompleteSfx = 0.55f,
                           WaitBeforePlayingStoneActivateSfx = 0.1f, FinishTimerDuration = 0.3f,
                           CameraZoomDuration = 1, LineCatchUpDuration = 2, LineDrawDuration = 1,
                           AllLessonsCompleteMusicFadeInDuration = 0.2f, NamePlaceX = 1,
                           NameAboveLastStone = 4.4f, NameScale = 0.64f, CameraAboveLastStone = 1.2f;
    static constexpr float LineSnapOffset = 6;      // how much of a long line is animated, in stones
    static constexpr double MusicStartTime = 73.25; // in the party's music
    static constexpr const char* AllLessonsCompletePrefabPath = "Map/AllLessonsComplete";

    bool AllLessonsComplete() const { return transition.currentButton == transition.previousButton; }
    Routine WaitForMapToAppear();
    Routine Try(Routine step);
    Routine RewardsSequence(bool hasGiftboxes, bool hasGrownupGuideReward);
    Routine PresentRewards(bool hasGiftboxes, bool hasGrownupGuideReward);
    Routine PresentGrownupGuide();
    Routine GoToNextStone();
    Routine ActivateNextStoneOrCelebrate();
    Routine Celebrate();
    void LetNameDanceOnMap();
    Routine PlayParty(Ref<AllLessonsCompleteManager> party);
    Routine SkipAheadSequence();
    Routine DrawLineToNewStone(); // while the camera goes there, too

    Ref<RewardsGiftboxManager> giftboxManager;
    Ref<LessonMapManager> lessonMapManager;
    Ref<PathManager> pathManager;
    Ref<MapCameraManager> cameraManager;
    Ref<MapMusicManager> musicManager;
    Asset<ObjectTemplate> dancingName;
    Asset<SoundClip> stoneCompletionSfx, stoneActivationSfx;
    StoneTransition transition;
};

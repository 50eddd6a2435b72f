#include "app/map/RewardsFlowManager.h"

#include "app/map/MapCameraManager.h"
#include "app/map/MapMusicManager.h"
#include "app/map/PathManager.h"
#include "app/map_pages/AllLessonsCompleteManager.h"
#include "app/map_pages/LessonMapManager.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/shell/CameraManager.h"
#include "app/shell/HapticService.h"
#include "app/shell/LoadingScreenManager.h"
#include "engine/base/Log.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/sound/SoundClip.h"

COMPONENT(RewardsFlowManager)

void RewardsFlowManager::Fields(Archive& archive) {
    EACH_FIELD(archive, giftboxManager, lessonMapManager, pathManager, cameraManager, musicManager,
               dancingName, stoneCompletionSfx, stoneActivationSfx);
}

Routine RewardsFlowManager::WaitForMapToAppear() {
    while (LoadingScreenManager::I()->IsLoading()) co_await NextFrame();
    co_await Seconds(WakeupTimerDuration);
}

// Logs any error in a step and carries on, so that the map always opens again.
Routine RewardsFlowManager::Try(Routine step) {
    try {
        co_await step;
    } catch (...) { ReportCaughtError(); }
}

// --- After a lesson ---

void RewardsFlowManager::StartRewardsSequence(const std::vector<RewardsGiftboxInfo>& rewardsData,
                                              const std::vector<RewardsGrownupGuideCardInfo>& guides,
                                              const StoneTransition& newTransition) {
    transition = newTransition;
    const bool hasGiftboxes = !rewardsData.empty(), hasGuides = !guides.empty();
    // Guides appear in front of the gifts' background, so they need it too.
    if (hasGiftboxes || hasGuides) giftboxManager->GetObject()->SetActive(true);
    // An error here is only logged, since the sequence also has to lead the child to the next stone.
    Guarded([&] {
        if (hasGiftboxes) giftboxManager->BuildGiftboxes(rewardsData);
        if (hasGuides) lessonMapManager->SetRewardsOverlayData(guides);
    });
    Start(RewardsSequence(hasGiftboxes, hasGuides));
}

Routine RewardsFlowManager::RewardsSequence(bool hasGiftboxes, bool hasGrownupGuideReward) {
    LessonsMapEvents::RewardsStarted();
    co_await WaitForMapToAppear();
    if (hasGiftboxes || hasGrownupGuideReward) {
        co_await Try(PresentRewards(hasGiftboxes, hasGrownupGuideReward));
        giftboxManager->DisableAfterDelay();
        co_await Seconds(WaitBeforeMovingPathDuration);
    }
    co_await Try(GoToNextStone());
    co_await Seconds(FinishTimerDuration);
    LessonsMapEvents::RewardsComplete();
}

Routine RewardsFlowManager::GoToNextStone() {
    After(WaitBeforePlayingStoneCompleteSfx, [this] {
        CameraManager::I()->PlayOnce(stoneCompletionSfx);
        HapticService::Success();
    });
    co_await transition.previousButton->PlayCompletedAnimation();
    if (AllLessonsComplete()) co_await musicManager->FadeOutMusic(LineDrawDuration);
    co_await pathManager->AnimateLineTo(transition.pathDestination, LineDrawDuration,
                                        /*easingCurve*/ std::nullopt);
    co_await ActivateNextStoneOrCelebrate();
}

Routine RewardsFlowManager::PresentRewards(bool hasGiftboxes, bool hasGrownupGuideReward) {
    giftboxManager->StartConfetti();
    co_await giftboxManager->OpenBackground();
    if (hasGrownupGuideReward) {
        lessonMapManager->ShowRewardsOverlay();
        co_await Try(PresentGrownupGuide());
        lessonMapManager->HideRewardsOverlay();
    }
    if (hasGiftboxes) {
        co_await giftboxManager->PresentGiftboxes();
        co_await giftboxManager->WaitForAllGiftsToBeOpened();
        LessonsMapEvents::RewardsGiftboxesOpened();
    }
    giftboxManager->StopConfetti();
    co_await Seconds(WaitBeforeMovingCardsDuration);
    if (hasGiftboxes)
        co_await giftboxManager->MoveAllRewardsToDestination();
    else
        giftboxManager->FadeOutOverlayQuick();
}

Routine RewardsFlowManager::PresentGrownupGuide() {
    co_await lessonMapManager->PresentGrownupGuideCards();
    co_await lessonMapManager->AnimateGrownupGuideCardToHeader();
}

Routine RewardsFlowManager::ActivateNextStoneOrCelebrate() {
    if (AllLessonsComplete()) {
        co_await Celebrate();
        co_return;
    }
    After(WaitBeforePlayingStoneActivateSfx, [this] {
        CameraManager::I()->PlayOnce(stoneActivationSfx);
        HapticService::MediumTap();
    });
    co_await transition.currentButton->PlayActivateAnimation();
}

Routine RewardsFlowManager::Celebrate() {
    auto page = Resources::Load<ObjectTemplate>(AllLessonsCompletePrefabPath);
    if (!page) {
        Log::Error("AllLessonsCompleteManager not found, but the last lesson was completed.");
        co_return;
    }
    auto party = page->Instantiate();
    LetNameDanceOnMap(); // the name stays there after the party
    co_await Try(PlayParty(party->Get<AllLessonsCompleteManager>()));
    party->Destroy(); // the party's page would otherwise cover the map
}

void RewardsFlowManager::LetNameDanceOnMap() {
    const float stoneHeight = transition.currentButton->GetObject()->localPosition.y;
    auto name = dancingName->Instantiate(transition.currentButton->GetObject()->Parent());
    name->localPosition = {NamePlaceX, stoneHeight + NameAboveLastStone, 0};
    name->localScale = {NameScale, NameScale, 1};
    // A phone held sideways shows so little of the map's height that the camera has to move up to show the
    // whole name.
    const float height =
        cameraManager->ClampY(stoneHeight + CameraAboveLastStone, MapCameraManager::SoftEdge);
    Start(cameraManager->PanCameraTo(height, CameraZoomDuration));
}

Routine RewardsFlowManager::PlayParty(Ref<AllLessonsCompleteManager> party) {
    musicManager->SetMusic(party->AllLessonsCompleteMusic(), MusicStartTime);
    Start(musicManager->FadeInMusic(AllLessonsCompleteMusicFadeInDuration));
    co_await party->PlayAllLessonsCompleteSequence();
}

// --- After a placement ---

void RewardsFlowManager::StartSkipAheadSequence(const StoneTransition& newTransition) {
    transition = newTransition;
    Start(SkipAheadSequence());
}

Routine RewardsFlowManager::SkipAheadSequence() {
    LessonsMapEvents::SkipAheadStarted();
    co_await WaitForMapToAppear();
    co_await Try(DrawLineToNewStone());
    LessonsMapEvents::SkipAheadComplete();
}

Routine RewardsFlowManager::DrawLineToNewStone() {
    const float newStoneHeight = pathManager->GetPositionAtPseudoIndex(transition.pathDestination).y;
    if (transition.IsLong()) {
        co_await cameraManager->PanCameraTo(newStoneHeight, CameraZoomDuration);
        // Only the last part of a long line is animated.
        const float animationStart =
            std::max(transition.pathStart, transition.pathDestination - LineSnapOffset);
        pathManager->DrawLineUpTo(animationStart);
        co_await pathManager->AnimateLineTo(transition.pathDestination, LineCatchUpDuration,
                                            Curve::EaseInOut());
    } else {
        constexpr float secondsPerStone = 0.15f;
        const float duration = transition.Distance() * secondsPerStone;
        TaskHandle pan = Start(cameraManager->PanCameraTo(newStoneHeight, duration));
        co_await pathManager->AnimateLineTo(transition.pathDestination, duration,
                                            /*easingCurve*/ std::nullopt);
        co_await Until([pan] { return pan.IsOver(); });
    }
}

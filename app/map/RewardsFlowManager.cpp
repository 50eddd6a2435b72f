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
#include "engine/sound/SoundSource.h"

COMPONENT(RewardsFlowManager)

void RewardsFlowManager::Fields(Archive& archive) {
    archive("giftboxManager", giftboxManager);
    archive("lessonMapManager", lessonMapManager);
    archive("stoneCompletionSfx", stoneCompletionSfx);
    archive("stoneActivationSfx", stoneActivationSfx);
}

static void PlayOnce(const Asset<SoundClip>& clip) { CameraManager::I()->globalAudioSource->PlayOnce(clip); }

Routine RewardsFlowManager::WakeUp() {
    while (LoadingScreenManager::I()->IsLoading()) co_await NextFrame();
    co_await Seconds(WakeupTimerDuration);
}

// --- After a lesson ---

void RewardsFlowManager::StartRewardsSequence(const std::vector<RewardsGiftboxInfo>& rewardsData,
                                              const std::vector<RewardsGrownupGuideCardInfo>& guides,
                                              Ref<LessonStone> previous, Ref<LessonStone> current,
                                              Ref<PathManager> path, Ref<MapCameraManager> camera,
                                              Ref<MapMusicManager> music, float destination) {
    previousButton = previous, currentButton = current;
    pathManager = path, cameraManager = camera, musicManager = music;
    pathDestination = destination;
    // A guide needs its background too.
    if (!rewardsData.empty() || !guides.empty()) giftboxManager->GetObject()->SetActive(true);
    giftboxManager->GetObject()->SetPosition({camera->GetObject()->Position().Flat(), 0});
    if (!rewardsData.empty()) giftboxManager->BuildGiftboxes(rewardsData, camera);
    if (!guides.empty()) lessonMapManager->SetRewardsOverlayData(guides);
    Start(RewardsSequence(!rewardsData.empty(), !guides.empty()));
}

Routine RewardsFlowManager::RewardsSequence(bool hasGiftboxes, bool hasGrownupGuideReward) {
    LessonsMapEvents::RewardsStarted();
    if (AllLessonsComplete())
        if (auto party = Resources::Load<ObjectTemplate>(AllLessonsCompletePrefabPath))
            allLessonsCompleteManager = party->Instantiate()->Get<AllLessonsCompleteManager>();
    co_await WakeUp();
    if (hasGiftboxes || hasGrownupGuideReward) co_await PresentRewards(hasGiftboxes, hasGrownupGuideReward);
    After(WaitBeforePlayingStoneCompleteSfx, [this] {
        PlayOnce(stoneCompletionSfx);
        HapticService::Success();
    });
    co_await previousButton->PlayCompletedAnimation();
    if (AllLessonsComplete()) co_await musicManager->FadeOutMusic(LineDrawDuration);
    co_await pathManager->AnimateLineTo(pathDestination, LineDrawDuration, std::nullopt);
    co_await CompleteLesson();
    co_await Seconds(FinishTimerDuration);
    LessonsMapEvents::RewardsComplete();
}

Routine RewardsFlowManager::PresentRewards(bool hasGiftboxes, bool hasGrownupGuideReward) {
    giftboxManager->StartConfetti();
    co_await giftboxManager->OpenBackground();
    if (hasGrownupGuideReward) co_await PresentGrownupGuide();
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
    giftboxManager->DisableAfterDelay();
    co_await Seconds(WaitBeforeMovingPathDuration);
}

Routine RewardsFlowManager::PresentGrownupGuide() {
    lessonMapManager->ShowRewardsOverlay();
    co_await lessonMapManager->PresentGrownupGuideCards();
    co_await lessonMapManager->AnimateGrownupGuideCardToHeader();
    lessonMapManager->HideRewardsOverlay();
}

Routine RewardsFlowManager::CompleteLesson() {
    if (AllLessonsComplete()) {
        co_await Celebrate();
        co_return;
    }
    After(WaitBeforePlayingStoneActivateSfx, [this] {
        PlayOnce(stoneActivationSfx);
        HapticService::MediumTap();
    });
    co_await currentButton->PlayActivateAnimation();
}

Routine RewardsFlowManager::Celebrate() {
    if (!allLessonsCompleteManager) {
        Log::Error("AllLessonsCompleteManager not found, but the last lesson was completed.");
        co_return;
    }
    musicManager->SetMusic(allLessonsCompleteManager->AllLessonsCompleteMusic(), MusicStartTime);
    Start(musicManager->FadeInMusic(AllLessonsCompleteMusicFadeInDuration));
    allLessonsCompleteManager->GetObject()->SetActive(true);
    co_await allLessonsCompleteManager->PlayAllLessonsCompleteSequence();
}

// --- After a placement ---

void RewardsFlowManager::StartSkipAheadSequence(Ref<LessonStone> previous, Ref<LessonStone> current,
                                                Ref<PathManager> path, Ref<MapCameraManager> camera,
                                                float start, float destination) {
    previousButton = previous, currentButton = current;
    pathManager = path, cameraManager = camera;
    pathStart = start, pathDestination = destination;
    Start(SkipAheadSequence());
}

Routine RewardsFlowManager::SkipAheadSequence() {
    LessonsMapEvents::SkipAheadStarted();
    co_await WakeUp();
    const float distance = pathDestination - pathStart,
                height = pathManager->GetPositionAtPseudoIndex(pathDestination).y;
    if (distance >= SkipAheadThreshold) {
        co_await cameraManager->PanCameraTo(height, CameraZoomDuration);
        pathManager->DrawLineUpTo(std::max(pathStart, pathDestination - LineSnapOffset));
        co_await pathManager->AnimateLineTo(pathDestination, LineCatchUpDuration, Curve::EaseInOut());
    } else {
        const float duration = distance * 0.15f;
        TaskHandle pan = Start(cameraManager->PanCameraTo(height, duration));
        co_await pathManager->AnimateLineTo(pathDestination, duration, std::nullopt);
        co_await Until([pan] { return pan.IsOver(); });
    }
    LessonsMapEvents::SkipAheadComplete();
}

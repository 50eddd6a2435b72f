#include "app/map/LessonsMapManager.h"

#include "app/base/PrefsUtil.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/films/DownloadsManager.h"
#include "app/map/MapCameraManager.h"
#include "app/map/MapFog.h"
#include "app/map/MapFriends.h"
#include "app/map/MapInputManager.h"
#include "app/map/MapMusicManager.h"
#include "app/map/PathManager.h"
#include "app/map/SignpostManager.h"
#include "app/map/TappableAnimatedObject.h"
#include "app/map_pages/IntroVideoManager.h"
#include "app/qvui/events/GrownupGateEvents.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/qvui/events/MapTabEvents.h"
#include "app/shell/AppManager.h"
#include "app/shell/ApplicationFocusListener.h"
#include "app/shell/CameraManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/GrownupGuideUtil.h"
#include "app/user/TemporaryDataPersistence.h"
#include "engine/base/Log.h"
#include "engine/base/Maths.h"
#include "engine/base/WhileAlive.h"
#include "engine/physics/Collider.h"

#include <fmt/core.h>

COMPONENT(LessonsMapManager)

void LessonsMapManager::Fields(Archive& archive) {
    EACH_FIELD(archive, middleware, mapParent, buttonParent, lessonOneSpotlight, friends, fog, pathManager,
               cameraManager, rewardsFlowManager, inputManager, mapMusicManager, signpostManager,
               introVideoManager, stonePrefab);
}

// --- Start ---

// Without a child, there's nothing to show. After a logout, another scene opens anyway.
void LessonsMapManager::Started() {
    shownChild = Child();
    if (!shownChild) return;
    // The tabs over the map have to work even if the map can't be built, so an error is only logged.
    Guarded([this] {
        friends->FindSpots();
        signpostManager->PlantSignposts(*pathManager);
        BuildFullMap(middleware->GetMapInfo());
    });
    Subscribe();
    DownloadsManager::I()->StartDownloads();
    TemporaryData().PreviewLessonId = -1; // a lesson opened as a preview is over by now
    GrownupGuideUtil::SetUnlockedGrownupTasksFromChildData().Forget();
    AskForNotificationsAfterIntro();
}

// Asks for permission to send notifications. On a family's first visit, the intro film comes before that.
void LessonsMapManager::AskForNotificationsAfterIntro() {
    if (PrefsUtil::HasSeenMapSinceFtue()) return AppManager::RequestPushNotifications().Forget();
    LessonsMapEvents::IntroVideoComplete.Add(*this, [this] {
        mapMusicManager->StartMusic();
        AppManager::RequestPushNotifications().Forget();
    });
    mapMusicManager->StopMusic();
    PrefsUtil::RecordHasSeenMapSinceFtue();
    introVideoManager->ShowIntroVideo();
}

void LessonsMapManager::Subscribe() {
    LessonsMapEvents::RewardsComplete.Add(*this, [this] { OnRewardsComplete(); });
    LessonsMapEvents::SkipAheadComplete.Add(*this, [this] {
        ShowPin();
        CheckForReviewRequest();
        ResetInputManagerMasks();
    });
    LessonMapEvents::ClosedLessonSurvey.Add(*this, [this] { HandleClosedLessonSurvey(); });
    ApplicationFocusListener::OnAppGainedFocus.Add(*this, [this] { OnAppGainedFocus(); });
    UserManager::UserUpdated.Add(*this, [this] { OnUserUpdated(); });
    LessonsMapEvents::GrownupPanelClosed.Add(*this, [this] { Reload(); });

    MapTabEvents::TabPressed.Add(*this, [this](MapTab tab) { OnTabPressed(tab); });
    auto dropTouches = [this] { inputManager->DropAllTouches(); };
    GrownupGateEvents::OpeningGrownupGate.Add(*this, dropTouches);
    MapTabEvents::HideTabs.Add(*this, [dropTouches](bool) { dropTouches(); });
    MapTabEvents::PreReaderCalloutDismissed.Add(*this, [this] { DismissPrereaderOverlay(); });
}

// --- Building ---

void LessonsMapManager::BuildFullMap(FullMapInfo newInfo) {
    info = std::move(newInfo);
    auto sequence = std::make_shared<LessonSequenceSO>();
    sequence->OverwriteLessonSequence(info.LessonSequence);
    LessonDataManager::I()->SetNewLessonSequence(sequence);
    if (info.TransitionFromIndex >= info.CurrentStoneIndex)
        Log::Error("transitionFromIndex ({}) must be less than currentStoneIndex ({})",
                   info.TransitionFromIndex, info.CurrentStoneIndex);

    friends->Build(info);
    cameraManager->SetOffsetX(0);
    cameraManager->SetZoom(1);
    BuildStones();
    fog->Build(info.CurrentStoneIndex, CurrentStone()->GetObject()->localPosition.y);
    OpenInInitialState();
}

// Spreads stones without a position evenly between their neighbors.
static void FillInPositions(std::vector<StonePlacementInfo>& stones) {
    size_t previous = 0; // the last stone with a position
    for (size_t next = 1; next < stones.size(); ++next) {
        if (stones[next].Position < 0) continue;
        const float start = stones[previous].Position, end = stones[next].Position;
        const float steps = float(next - previous);
        for (size_t i = previous + 1; i < next; ++i)
            stones[i].Position = Lerp(start, end, float(i - previous) / steps);
        previous = next;
    }
}

void LessonsMapManager::BuildStones() {
    FillInPositions(info.StonesInfo);
    for (auto& stone : allStones) stone->GetObject()->Destroy();
    allStones.clear();
    for (const StonePlacementInfo& stoneInfo : info.StonesInfo) {
        auto object = stonePrefab->Instantiate(buttonParent);
        // Positions on the path are numbers: 0 is at the first stone, and 0.5 is halfway to the second.
        const Vector2 position = pathManager->GetPositionAtPseudoIndex(stoneInfo.Position);
        object->SetPosition({position, buttonParent->Position().z});
        object->name = fmt::format("Stone {}", stoneInfo.VisibleLessonNumber);
        auto stone = object->Get<LessonStone>();
        stone->Setup(stoneInfo.StoneState, int(allStones.size()), stoneInfo.VisibleLessonNumber);
        allStones.push_back(stone);
        signpostManager->HandleMilestone(stoneInfo.VisibleLessonNumber, stoneInfo.StoneState);
    }
}

// Gifts and jumps begin before they cover the map, so that an error in them leaves it usable.
void LessonsMapManager::OpenInInitialState() {
    switch (info.InitialState) {
    case LessonMapInitialState::Default:
        cameraManager->CenterOnPosition(CurrentStone()->GetObject()->localPosition.y);
        pathManager->DrawLineUpTo(CurrentInfo().Position);
        ShowPin();
        ShowSpotlight();
        break;
    case LessonMapInitialState::Rewards:
        BeginGifts();
        cover = Make<MapCover>(/*isAnimated*/ false);
        break;
    case LessonMapInitialState::SkipAhead:
        BeginJump();
        cover = Make<MapCover>(/*isAnimated*/ false);
        break;
    }
}

RewardsFlowManager::StoneTransition LessonsMapManager::TransitionToCurrentStone() const {
    return {.previousButton = allStones[PreviousIndex()],
            .currentButton = CurrentStone(),
            .pathStart = info.StonesInfo[PreviousIndex()].Position,
            .pathDestination = CurrentInfo().Position};
}

void LessonsMapManager::BeginGifts() {
    // After the last lesson, the current stone is the one just completed, and there's none to unlock.
    const bool hasNextStone = CurrentInfo().StoneState != StoneState::JUST_COMPLETED;
    if (hasNextStone) CurrentStone()->ShowAsLocked(true); // the next stone unlocks after the gifts
    const auto transition = TransitionToCurrentStone();
    pathManager->DrawLineUpTo(transition.pathStart);
    cameraManager->CenterOnPosition(GetBestRewardsCameraPosY());
    rewardsFlowManager->StartRewardsSequence(info.RewardsInfo, info.RewardsGrownupGuideCardsInfo, transition);
    inputManager->SetLayerToRewards();
    inputManager->DisableScrolling();
}

void LessonsMapManager::BeginJump() {
    const auto transition = TransitionToCurrentStone();
    pathManager->DrawLineUpTo(transition.pathStart);
    // A long jump would pan over half the map, so the camera starts 10 stones before the destination.
    const float cameraStart =
        transition.IsLong() ? std::max(transition.pathDestination - 10, 0.f) : transition.pathStart;
    cameraManager->CenterOnPosition(pathManager->GetPositionAtPseudoIndex(cameraStart).y);
    rewardsFlowManager->StartSkipAheadSequence(transition);
    inputManager->DisableInput();
}

float LessonsMapManager::GetBestRewardsCameraPosY() const {
    std::vector<float> heights;
    for (auto& reward : info.RewardsInfo)
        if (reward.IsCharacter()) heights.push_back(reward.CharacterDestination.y);
    return cameraManager->GetBestRewardsCameraPosition(
        allStones[PreviousIndex()]->GetObject()->localPosition.y,
        CurrentStone()->GetObject()->localPosition.y, heights);
}

// The callout for children who don't know any letters yet comes first. Closing it turns on the spotlight.
void LessonsMapManager::ShowSpotlight() {
    if (LessonsMapMiddleware::ShouldShowPrereaderSpotlight())
        MapTabEvents::ShowPreReaderCallout();
    else if (LessonsMapMiddleware::ShouldShowLessonOneSpotlight())
        ShowLessonOneSpotlight();
}

void LessonsMapManager::ShowLessonOneSpotlight() {
    lessonOneSpotlight->SetActive(true);
    inputManager->DisableScrolling();
    cameraManager->SetOffsetX(LessonOneCameraOffsetX);
    cameraManager->SetZoom(LessonOneZoom);
    cameraManager->CenterOnPosition(CurrentStone()->GetObject()->localPosition.y);
    // Only the stone and its pin respond to taps: they move to the gifts' layer, which is empty otherwise.
    inputManager->SetLayerToRewards();
    for (auto& collider : CurrentStone()->GetObject()->GetAllBelow<Collider>())
        collider->GetObject()->layer = MapInputManager::RewardsLayerName;
}

void LessonsMapManager::ShowPin() {
    CurrentStone()->EnablePin();
    CurrentStone()->SetAvatars(Sprite(Child()->GetPinAvatar().Shared()), {});
    friends->MakeRoomForPin(CurrentStone()->GetObject()->Position().Flat());
}

// --- Updates about the child ---

// The next lesson unlocks overnight even without an update, for example when offline.
void LessonsMapManager::OnAppGainedFocus() {
    const bool showsTimer = !allStones.empty() && CurrentInfo().StoneState == StoneState::TOMORROW;
    if (showsTimer && !shownChild->IsNextLessonTimelocked()) Reload();
    isAwaitingUpdate = true; // must come after Reload, which clears it
    heightOnReturn = cameraManager->Height();
}

// Reloads the map for the first update after someone returns to the app, and whenever the child's lesson
// changes.
void LessonsMapManager::OnUserUpdated() {
    // The family has logged out, or another scene is about to open.
    if (!Users().HasServerAccount() || LoadingScreenManager::I()->IsLeavingScene()) return;
    // Another device has deleted the child. Reloading the scene also closes anything open about her.
    if (Child() != shownChild) return LoadingScreenManager::I()->OpenScene(SceneIndex::LessonsMap);
    const bool hasLessonChanged = !LessonsMapMiddleware::IsCurrentLesson(info.CurrentStoneIndex);
    if (!hasLessonChanged && !isAwaitingUpdate) return;
    const float height = cameraManager->Height();
    // When the map's tab opens, BounceCamera moves the map by up to 2 units. That isn't scrolling.
    const bool hasScrolled = std::abs(height - heightOnReturn) > 2;
    Reload(); // also clears isAwaitingUpdate
    // Reload has moved the camera to the child's stone. If the lesson is the same as before, someone who has
    // scrolled elsewhere stays there.
    if (!hasLessonChanged && hasScrolled) cameraManager->SetHeight(height);
}

// While gifts, a jump or a survey cover the map, this only notes that it has to be reloaded afterwards.
void LessonsMapManager::Reload() {
    isAwaitingUpdate = false;
    hasDeferredReload = bool(cover);
    if (hasDeferredReload) return;
    lessonOneSpotlight->SetActive(false);
    LetEverythingBeTapped();
    BuildFullMap(middleware->GetMapInfo());
    DownloadsManager::I()->StartDownloads();
    GrownupGuideUtil::SetUnlockedGrownupTasksFromChildData().Forget();
}

// --- After gifts or a jump ---

void LessonsMapManager::OnRewardsComplete() {
    if (Child() != shownChild) return; // the child is gone, and another scene is about to open
    TemporaryData().LessonToReward = {};
    ShowPin();
    if (LessonsMapMiddleware::ShouldShowPostLessonSurvey()) {
        // The map stays covered, and its stones don't respond, until HandleClosedLessonSurvey.
        LessonMapEvents::OpeningLessonSurvey(WhileAlive(*this, [this] { CheckForReviewRequest(); }));
    } else {
        CheckForReviewRequest();
        ResetInputManagerMasks();
    }
}

void LessonsMapManager::HandleClosedLessonSurvey() {
    if (!cover) return; // only a survey after gifts has kept the map covered
    Users().SaveUser();
    ResetInputManagerMasks();
}

void LessonsMapManager::CheckForReviewRequest() {
    if (LessonsMapMiddleware::ShouldRequestReview()) AppManager::RequestAppReview().Forget();
}

void LessonsMapManager::ResetInputManagerMasks() {
    LetEverythingBeTapped();
    LessonsMapEvents::PostLessonSequenceComplete();
    cover = nullptr;
    if (hasDeferredReload) Reload();
}

void LessonsMapManager::LetEverythingBeTapped() {
    if (mapParent->IsActive()) inputManager->EnableInput();
    inputManager->EnableScrolling();
    inputManager->SetLayerToDefault();
}

// --- Tabs and pages over the map ---

void LessonsMapManager::OnTabPressed(MapTab tab) {
    const bool wasOpen = mapParent->IsActive(), isOpen = tab == MapTab::Lessons;
    if (wasOpen && !isOpen) {
        for (auto& prop : mapParent->GetAllBelow<TappableAnimatedObject>()) prop->ResetToIdlePose();
        CameraManager::I()->StopVoice(); // a letter or friend may still be speaking
    }
    mapParent->SetActive(isOpen);
    if (!isOpen) return inputManager->DisableInput();

    inputManager->EnableInput();
    if (wasOpen) return;
    friends->WaveFromNearest(cameraManager->Height()); // welcomes the child back
    cameraManager->BounceCamera();
}

void LessonsMapManager::DismissPrereaderOverlay() {
    PrefsUtil::SetChildIsPrereader(false);
    Users().SaveUser();
    if (LessonsMapMiddleware::ShouldShowLessonOneSpotlight()) ShowLessonOneSpotlight();
    LessonsMapEvents::PrereaderOverlayDismissed();
}

#include "app/map/LessonsMapManager.h"

#include "app/base/PrefsUtil.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/films/DownloadsManager.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/map/MapCameraManager.h"
#include "app/map/MapInputManager.h"
#include "app/map/MapMusicManager.h"
#include "app/map/RewardsFlowManager.h"
#include "app/map/SignpostManager.h"
#include "app/map/TappableLetterCharacter.h"
#include "app/map_pages/IntroVideoManager.h"
#include "app/map_pages/LessonMapController.h"
#include "app/map_pages/LessonPreviewData.h"
#include "app/qvui/events/GrownupGateEvents.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonPreviewEvents.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/qvui/events/MapTabEvents.h"
#include "app/qvui/events/PlacementAssessmentEvents.h"
#include "app/qvui/events/SuggestedActivitiesEvents.h"
#include "app/shell/AppManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/ApplicationFocusListener.h"
#include "app/user/GrownupGuideUtil.h"
#include "app/user/QvApi.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/scene/Messages.h"

#include <fmt/core.h>

COMPONENT(LessonsMapManager)

using Destination = GrownupGateAnalyticsDestination;

static ChildHandle Child() { return UserManager::Instance().CurrentChild(); }
static TemporaryDataPersistence& HandOver() { return TemporaryDataPersistence::Instance(); }

void LessonsMapManager::Fields(Archive& archive) {
    archive("middleware", middleware);
    archive("mapParent", mapParent);
    archive("buttonParent", buttonParent);
    archive("lessonOneSpotlight", lessonOneSpotlight);
    archive("landscape", landscape);
    archive("pathManager", pathManager);
    archive("cameraManager", cameraManager);
    archive("rewardsFlowManager", rewardsFlowManager);
    archive("inputManager", inputManager);
    archive("mapMusicManager", mapMusicManager);
    archive("signpostManager", signpostManager);
    archive("introVideoManager", introVideoManager);
    archive("stonePrefab", stonePrefab);
    archive("fogOfWarPrefab", fogOfWarPrefab);
    archive("grownupGateFogOfWarSprite", grownupGateFogOfWarSprite);
    archive("firstLessonWithoutFogOfWar", firstLessonWithoutFogOfWar);
}

const Messages& LessonsMapManager::Handlers() const {
    static const Messages all{{"SuggestedTaskBookReadMsg", &LessonsMapManager::SuggestedTaskBookReadMsg}};
    return all;
}

void LessonsMapManager::SuggestedTaskBookReadMsg(int bookIndex) { MapTabEvents::OpenBook(bookIndex); }

// --- Start ---

// Without a child there is nothing to show; the account leads away from here.
Task<> LessonsMapManager::Begin() {
    if (!Child()) co_return;
    LoadingScreenManager::I()->HoldOpen();
    Guarded([this] {
        FindPlaces();
        BuildFullMap(middleware->GetMapInfo());
    });
    Subscribe();
    DownloadsManager::I()->StartDownloads();
    HandOver().PreviewLessonId = -1;
    Guarded([this] { WelcomeNewFamily(); });
    TaskHandle unlocking = GrownupGuideUtil::SetUnlockedGrownupTasksFromChildData();
    TaskHandle(unlocking).Forget(); // a slow server keeps nobody from the map
    co_await Wait{.milliseconds = LongestWaitForGuides, .until = [unlocking] { return unlocking.IsOver(); }};
    LoadingScreenManager::I()->ReleaseHold();
}

// With a film, the first time. The question whether the app may send messages comes after it.
void LessonsMapManager::WelcomeNewFamily() {
    if (PrefsUtil::HasSeenMapSinceFtue()) return AppManager::RequestPushNotifications().Forget();
    introVideoComplete = LessonsMapEvents::IntroVideoComplete.Add(*this, [this] {
        LessonsMapEvents::IntroVideoComplete.Remove(introVideoComplete);
        mapMusicManager->StartMusic();
        AppManager::RequestPushNotifications().Forget();
    });
    mapMusicManager->StopMusic();
    PrefsUtil::RecordHasSeenMapSinceFtue();
    introVideoManager->ShowIntroVideo();
}

void LessonsMapManager::Subscribe() {
    using Events = LessonsMapEvents;
    Events::StoneClicked.Add(
        *this, [this](int index, StoneState state, int number, const std::string& availability) {
            OnStoneClicked(index, state, number, availability);
        });
    Events::RewardsComplete.Add(*this, [this] { OnRewardsComplete(); });
    Events::SkipAheadComplete.Add(*this, [this] {
        ShowPin();
        CheckForReviewRequest();
        ResetInputManagerMasks();
    });
    auto reveal = [](const std::map<int, Ref<Object>>& all, int index) {
        if (auto found = all.find(index); found != all.end()) found->second->SetActive(true);
    };
    Events::RevealCharacter.Add(*this, [this, reveal](int index) { reveal(allCharacters, index); });
    Events::RevealLetter.Add(*this, [this, reveal](int index) { reveal(allLetters, index); });
    Events::RequestFogOfWarDismissal.Add(*this, [this] { RequestFogOfWarDismissal(); });
    Events::BringBackFogOfWar.Add(*this, [this] { BringBackFogOfWar(); });
    Events::ResetFogOfWarSkipFlag.Add(*this, [] { HandOver().SkipFogOfWar = false; });
    Events::GrownupPanelClosed.Add(*this, [this] { Reload(); });

    MapTabEvents::TabPressed.Add(*this, [this](MapTab tab) { OnTabPressed(tab); });
    LessonMapEvents::ClickedSideBarButton.Add(
        *this, [this](SideBarButtonType button, LoginAccountType) { OnPushSidebarButton(button); });
    LessonMapEvents::ClickedGrownupGuideButton.Add(
        *this, [this](bool showGate, GrownupGuideAnalyticsLocation location) {
            OnGrownupGuideButtonClicked(showGate, location);
        });
    LessonPreviewEvents::LessonRequested.Add(
        *this, [this](int lessonIndex, bool isPreview) { LessonRequested(lessonIndex, isPreview); });
    ApplicationFocusListener::OnAppGainedFocus.Add(*this, [this] { ListenForUserUpdated(); });
    auto dropTouches = [this] { inputManager->DropAllTouches(); };
    GrownupGateEvents::OpeningGrownupGate.Add(*this, dropTouches);
    PlacementAssessmentEvents::OpeningPlacementAssessmentIntroSheet.Add(*this, dropTouches);
    MapTabEvents::PreReaderCalloutDismissed.Add(*this, [this] { DismissPrereaderOverlay(); });

    using Activities = SuggestedActivitiesEvents;
    Activities::ClickedSuggestedActivityGameButton.Add(
        *this, [](int, const std::string& game) { PlaySuggestedGame(game); });
    Activities::ClickedSuggestedActivityPrintableButton.Add(
        *this, [](int, const std::string& game) { OpenPrintables(game); });
}

// --- Building ---

void LessonsMapManager::BuildFullMap(FullMapInfo info) {
    auto sequence = std::make_shared<LessonSequenceSO>();
    sequence->OverwriteLessonSequence(info.LessonSequence);
    LessonDataManager::I()->SetNewLessonSequence(sequence);
    if (info.TransitionFromIndex >= info.CurrentStoneIndex)
        Log::Error("transitionFromIndex ({}) must be less than currentStoneIndex ({})",
                   info.TransitionFromIndex, info.CurrentStoneIndex);
    initialState = info.InitialState;
    prevIndex = info.TransitionFromIndex;
    curIndex = info.CurrentStoneIndex;
    rewardsData = std::move(info.RewardsInfo);
    rewardsGrownupGuideCardData = std::move(info.RewardsGrownupGuideCardsInfo);

    waitsForTomorrow = std::ranges::find(info.StonesInfo, StoneState::TOMORROW,
                                         &StonePlacementInfo::StoneState) != info.StonesInfo.end();

    AddFriends("letter", info.LettersInfo, letterData, "Prefabs/Letters/", allLetters);
    AddFriends("character", info.CharactersInfo, characterData, "Prefabs/", allCharacters);
    cameraManager->SetOffsetX(0);
    cameraManager->SetZoom(1);
    BuildStones(info.StonesInfo);
    AddFogOfWar();
    if (initialState == LessonMapInitialState::Default &&
        LessonsMapMiddleware::ShouldShowLessonOneSpotlight())
        ShowLessonOneSpotlight();
}

void LessonsMapManager::BuildStones(std::vector<StonePlacementInfo> stones) {
    for (size_t k = 1, last = 0; k < stones.size(); ++k) {
        if (stones[k].Position < 0) continue;
        for (size_t j = last + 1; j < k; ++j)
            stones[j].Position =
                Lerp(stones[last].Position, stones[k].Position, float(j - last) / float(k - last));
        last = k;
    }
    prevStone = curStone = nullptr;
    for (int k = 0; k < int(stones.size()); ++k) {
        const StonePlacementInfo& info = stones[size_t(k)];
        auto object = stonePrefab->Instantiate(buttonParent);
        object->SetPosition(
            {pathManager->GetPositionAtPseudoIndex(info.Position), buttonParent->Position().z});
        auto stone = object->Get<LessonStone>();
        object->name = fmt::format("Stone {}", info.VisibleLessonNumber);
        stone->Setup(info.StoneState, k, info.VisibleLessonNumber);
        allStones.push_back(stone);
        signpostManager->HandleMilestone(info.VisibleLessonNumber, info.StoneState);
        if (k == prevIndex)
            prevStone = stone;
        else if (k == curIndex)
            curStone = stone;
    }
    if (!curStone) { // all lessons are done
        prevIndex = curIndex = int(stones.size()) - 1;
        prevStone = curStone = allStones.back();
    }
    OpenAsAsked(stones);
}

void LessonsMapManager::OpenAsAsked(const std::vector<StonePlacementInfo>& stones) {
    const float destination = stones[size_t(curIndex)].Position;
    auto heightOf = [](const Ref<LessonStone>& stone) { return stone->GetObject()->localPosition.y; };
    if (initialState == LessonMapInitialState::Default) {
        CenterCameraAndSetMaxY(heightOf(curStone));
        pathManager->DrawLineUpTo(destination);
        return ShowPin();
    }
    isSequenceActive = true;
    const float start = stones[size_t(std::max(prevIndex, 0))].Position;
    pathManager->DrawLineUpTo(start);
    if (initialState == LessonMapInitialState::SkipAhead) {
        const bool isFar = destination - start >= RewardsFlowManager::SkipAheadThreshold;
        CenterCameraAndSetMaxY(isFar
                                   ? pathManager->GetPositionAtPseudoIndex(std::max(destination - 10, 0.f)).y
                                   : heightOf(prevStone));
        rewardsFlowManager->StartSkipAheadSequence(prevStone, curStone, pathManager, cameraManager, start,
                                                   destination);
        return inputManager->DisableInput();
    }
    CenterCameraAndSetMaxY(GetBestRewardsCameraPosY());
    rewardsFlowManager->StartRewardsSequence(rewardsData, rewardsGrownupGuideCardData, prevStone, curStone,
                                             pathManager, cameraManager, mapMusicManager, destination);
    inputManager->SetLayerToRewards();
    inputManager->DisableScrolling();
}

void LessonsMapManager::CenterCameraAndSetMaxY(float y) {
    const float fog = curStone->GetObject()->localPosition.y + FogOfWarOffset;
    cameraManager->SetMaxY(ShouldAddFogOfWar() && !HandOver().SkipFogOfWar ? std::min(fog, landscape->Top())
                                                                           : landscape->Top());
    cameraManager->CenterOnPosition(y);
}

float LessonsMapManager::GetBestRewardsCameraPosY() const {
    std::vector<float> heights;
    for (auto& reward : rewardsData)
        if (reward.IsCharacter()) heights.push_back(reward.CharacterDestination.y);
    const float cur = curStone->GetObject()->localPosition.y;
    return heights.empty() ? cur
                           : cameraManager->GetBestRewardsCameraPosition(
                                 prevStone->GetObject()->localPosition.y, cur, heights);
}

void LessonsMapManager::ShowLessonOneSpotlight() {
    lessonOneSpotlight->SetActive(true);
    inputManager->DisableScrolling();
    cameraManager->SetOffsetX(LessonOneCameraOffsetX);
    cameraManager->SetZoom(LessonOneZoom);
    cameraManager->CenterOnPosition(curStone->GetObject()->localPosition.y);
    inputManager->SetLayerToRewards();
    curStone->GetObject()->layer = MapInputManager::RewardsLayerName;
}

void LessonsMapManager::DismissPrereaderOverlay() {
    PrefsUtil::SetChildIsPrereader(false);
    UserManager::Instance().SaveUser();
    LessonsMapEvents::PrereaderOverlayDismissed();
}

void LessonsMapManager::ShowPin() {
    curStone->EnablePin();
    curStone->SetAvatars(Sprite(Child()->GetPinAvatar().Shared()), {});
}

// --- Letters and characters ---

// Whoever a lesson gives stays near its stone.
void LessonsMapManager::FindPlaces() {
    const auto& lessons = LessonDataManager::I()->DefaultLessonSequence()->ModelSos();
    for (int index = 0; index < int(lessons.size()); ++index)
        for (auto& reward : lessons[size_t(index)]->rewardDataObjects) {
            if (auto letter = std::dynamic_pointer_cast<LetterDataObjectSO>(reward.Shared()))
                letterData[letter->id] = {landscape->TakePlaceNear(index),
                                          fmt::format("lc_{}", letter->letterChar)};
            if (auto character = std::dynamic_pointer_cast<CharacterDataObjectSO>(reward.Shared()))
                characterData[character->id] = {landscape->TakePlaceNear(index),
                                                character->audioClipFileName};
        }
    signpostManager->PlantSignposts(*pathManager);
}

const RewardsData* LessonsMapManager::PlaceOf(const std::map<int, RewardsData>& places, int index,
                                              const char* kind) const {
    auto found = places.find(index);
    if (found != places.end()) return &found->second;
    Log::Error("{} {} has no place on the map", kind, index);
    return nullptr;
}

void LessonsMapManager::AddFriends(const char* kind, const std::vector<CharacterPlacementInfo>& infos,
                                   const std::map<int, RewardsData>& places, const std::string& prefix,
                                   std::map<int, Ref<Object>>& built) {
    for (auto& info : infos) {
        if (built.contains(info.CharacterIndex)) {
            Log::Error("Duplicate {} index {} in map data", kind, info.CharacterIndex);
            continue;
        }
        auto place = places.find(info.CharacterIndex);
        if (place == places.end()) continue;
        auto prefab = Resources::Load<ObjectTemplate>(prefix + place->second.prefabName);
        if (!prefab) {
            Log::Error("Cannot find prefab for {}", place->second.prefabName);
            continue;
        }
        auto object = prefab->Instantiate(place->second.location);
        object->SetActive(info.EnabledByDefault);
        built.emplace(info.CharacterIndex, object);
    }
}

// --- Fog ---

void LessonsMapManager::AddFogOfWar() {
    if (!ShouldAddFogOfWar()) return;
    fogOfWar = fogOfWarPrefab->Instantiate(buttonParent);
    fogOfWar->localPosition = {0, curStone->GetObject()->localPosition.y + FogOfWarOffset, 0};
    if (HandOver().SkipFogOfWar) DismissFogOfWar(false);
}

void LessonsMapManager::RequestFogOfWarDismissal() {
    GrownupGateSpawner::I().SpawnGrownupGateWithFogOfWarPreview(
        [self = Ref<LessonsMapManager>(this)] {
            if (self) self->DismissFogOfWar(true);
        },
        Destination::FogOfWarDismiss, std::dynamic_pointer_cast<Picture>(grownupGateFogOfWarSprite.texture));
}

void LessonsMapManager::DismissFogOfWar(bool showToaster) {
    if (!fogOfWar) return;
    HandOver().SkipFogOfWar = true;
    fogOfWar->SetActive(false);
    cameraManager->SetMaxY(landscape->Top());
    if (showToaster) LessonMapEvents::FogOfWarDismissed();
    if (!std::exchange(isPreviewModeActive, true)) AnalyticsManager::I().RecordMapPreviewModeEntered();
}

void LessonsMapManager::BringBackFogOfWar() {
    if (!fogOfWar || fogOfWar->IsActiveSelf()) return;
    HandOver().SkipFogOfWar = false;
    fogOfWar->SetActive(true);
    cameraManager->SetMaxY(
        std::min(curStone->GetObject()->localPosition.y + FogOfWarOffset, landscape->Top()));
    if (std::exchange(isPreviewModeActive, false)) AnalyticsManager::I().RecordMapPreviewModeExited();
}

// --- From a stone into its lesson ---

void LessonsMapManager::OnStoneClicked(int placementIndex, StoneState state, int humanReadableIndex,
                                       const std::string& availability) {
    requestedLessonPlacementIndex = placementIndex;
    AnalyticsManager::I().LessonOpen(placementIndex, availability);
    const Lesson& lesson = LessonsMapMiddleware::GetLesson(placementIndex);
    LessonPreviewEvents::OpenLessonPreview(
        {.lessonId = placementIndex,
         .humanReadableIndex = humanReadableIndex,
         .isGrownupLesson = lesson.IsOnboarding(),
         .lesson = lesson,
         .childsName = Child()->childsName,
         .childsGender = Child()->childsGender,
         .state = state,
         .unreadGrownupGuideTaskTypes = GrownupGuideUtil::GetAllUnreadGrownupTaskTypes()});
}

void LessonsMapManager::LessonRequested(int lessonIndex, bool isPreview) {
    HandOver().PreviewLessonId = isPreview ? LessonsMapMiddleware::GetLesson(lessonIndex).id : -1;
    const bool skipGrownupGate = HandOver().SkipFogOfWar || lessonIndex < Child()->CurrentLessonIndex();
    Log::Info("[GrownupGate] LessonRequested - lessonIndex: {}, currentLessonIndex: {}, skipFogOfWar: {}, "
              "skipGrownupGate: {}",
              lessonIndex, Child()->CurrentLessonIndex(), HandOver().SkipFogOfWar, skipGrownupGate);
    if (skipGrownupGate) return LoadRequestedLesson();
    GrownupGateSpawner::I().SpawnGrownupGateWithLessonPreview(
        [self = Ref<LessonsMapManager>(this)] {
            if (self) self->LoadRequestedLesson();
        },
        Destination::LessonOpen, LessonsMapMiddleware::GetLesson(requestedLessonPlacementIndex));
}

void LessonsMapManager::LoadRequestedLesson() {
    constexpr int64_t day = 24 * 60 * 60;
    const bool isPreview = HandOver().PreviewLessonId != -1;
    const bool isTeacher = UserManager::Instance().Grownup().teacherId > 0;
    if (!isPreview && !isTeacher &&
        !LessonsMapMiddleware::GetLesson(requestedLessonPlacementIndex).IsOnboarding() &&
        LessonsMapMiddleware::IsCurrentLesson(requestedLessonPlacementIndex) &&
        LessonsMapMiddleware::IsLessonTimelocked()) {
        waitsForTomorrow = false;
        Child()->SetNextLessonDT(Clock::UnixSeconds() - day);
        UserManager::Instance().SaveUser();
    }
    Child()->SetLastOpenedLessonIndex(requestedLessonPlacementIndex);
    LoadingScreenManager::I()->OpenScene(SceneIndex::Lessons);
    Start(mapMusicManager->FadeOutMusic(MusicFadeOutDuration));
}

void LessonsMapManager::OnGrownupGuideButtonClicked(bool showGrownupGate,
                                                    GrownupGuideAnalyticsLocation location) {
    AnalyticsManager::I().GrownupGuideOpen(location);
    auto open = [location] {
        Child()->SetLastOpenedLessonIndex(-1);
        if (location == GrownupGuideAnalyticsLocation::Grownup) HandOver().OpenGrownupPanelOnMapLoad = true;
        LoadingScreenManager::I()->OpenScene(SceneIndex::Lessons);
    };
    if (showGrownupGate)
        GrownupGateSpawner::I().SpawnGrownupGate(open, Destination::GrownupGuideOpen, false);
    else
        open();
}

// --- After a sequence ---

void LessonsMapManager::OnRewardsComplete() {
    HandOver().ShouldRewardCompletedLesson = false;
    ShowPin();
    // Without a survey in the scene the map goes on as if it had been closed.
    if (!LessonsMapMiddleware::ShouldShowPostLessonSurvey() ||
        !LessonMapEvents::OpeningLessonSurvey.HasHandlers()) {
        CheckForReviewRequest();
        return ResetInputManagerMasks();
    }
    LessonMapEvents::ClosedLessonSurvey.Remove(surveyClosed);
    surveyClosed = LessonMapEvents::ClosedLessonSurvey.Add(*this, [this] { HandleClosedLessonSurvey(); });
    LessonMapEvents::OpeningLessonSurvey([self = Ref<LessonsMapManager>(this)] {
        if (self) self->CheckForReviewRequest();
    });
}

void LessonsMapManager::HandleClosedLessonSurvey() {
    LessonMapEvents::ClosedLessonSurvey.Remove(surveyClosed);
    UserManager::Instance().SaveUser();
    ResetInputManagerMasks();
}

void LessonsMapManager::CheckForReviewRequest() {
    if (LessonsMapMiddleware::ShouldRequestReview()) AppManager::RequestAppReview().Forget();
}

void LessonsMapManager::ResetInputManagerMasks() {
    isSequenceActive = false;
    inputManager->EnableInput();
    inputManager->EnableScrolling();
    inputManager->SetLayerToDefault();
    FlushDeferredReload();
    LessonsMapEvents::PostLessonSequenceComplete();
}

void LessonsMapManager::FlushDeferredReload() {
    if (hasDeferredReload) Reload();
}

// The first update of the account after somebody comes back to the app.
void LessonsMapManager::ListenForUserUpdated() {
    UserManager::UserUpdated.Remove(userUpdated);
    userUpdated = UserManager::UserUpdated.Add(*this, [this] {
        Reload();
        UserManager::UserUpdated.Remove(userUpdated);
    });
}

// A tablet may show the map all night. In the morning the next lesson is open, also without a network.
void LessonsMapManager::Frame() {
    if (!waitsForTomorrow || !Child() || LessonsMapMiddleware::IsLessonTimelocked()) return;
    waitsForTomorrow = false;
    Reload();
}

void LessonsMapManager::Reload() {
    hasDeferredReload = isSequenceActive;
    if (isSequenceActive || !Child()) return;
    inputManager->DropAllTouches();
    for (auto& stone : allStones) stone->GetObject()->Destroy();
    for (auto* all : {&allCharacters, &allLetters}) {
        for (auto& [id, object] : *all) object->Destroy();
        all->clear();
    }
    allStones.clear();
    if (fogOfWar) fogOfWar->Destroy();
    lessonOneSpotlight->SetActive(false);
    inputManager->EnableInput();
    inputManager->EnableScrolling();
    inputManager->SetLayerToDefault();
    BuildFullMap(middleware->GetMapInfo());
}

// --- What the app suggests after a lesson ---

void LessonsMapManager::PlaySuggestedGame(const std::string& game) {
    auto tellServer =
        UserManager::Instance().IsTeacher() ? &QvApi::TeacherChildPlayedGame : &QvApi::GrownupChildPlayedGame;
    tellServer(game, Child()->childsId).Forget();
    LoadingScreenManager::I()->OpenScene(LoadingScreenManager::GetSceneOfGameName(game));
}

void LessonsMapManager::OpenPrintables(const std::string& game) {
    SuggestedActivitiesEvents::ClosingSuggestedActivities();
    auto open = [game] {
        AnalyticsManager::I().PrintableActivitiesViewed(game);
        Device::I().OpenAddress(AppManager::AppResourceUrl());
        MapTabEvents::ShowTabs(true);
    };
    GrownupGateSpawner::I().SpawnGrownupGate(open, Destination::PrintablesWebpageAccess, false);
}

// --- Tabs ---

void LessonsMapManager::OnTabPressed(MapTab tab) {
    const bool isMap = tab == MapTab::Lessons;
    if (!isMap && mapParent->IsActive())
        for (auto& prop : mapParent->GetAllBelow<TappableAnimatedObject>()) prop->ResetToIdlePose();
    mapParent->SetActive(isMap);
    const bool isJumping = isSequenceActive && initialState == LessonMapInitialState::SkipAhead;
    isMap && !isJumping ? inputManager->EnableInput() : inputManager->DisableInput();
}

void LessonsMapManager::OnPushSidebarButton(SideBarButtonType button) {
    if (button != SideBarButtonType::Lessons) {
        shouldHaveCharacterWaveOnSidebarButton = true;
        return inputManager->DropAllTouches();
    }
    if (!std::exchange(shouldHaveCharacterWaveOnSidebarButton, false)) return;
    Ref<Object> nearest;
    const float eye = cameraManager->GetObject()->Position().y;
    auto away = [eye](const Ref<Object>& letter) { return std::abs(letter->Position().y - eye); };
    for (auto& [id, letter] : allLetters)
        if (letter->IsActive() && (!nearest || away(letter) < away(nearest))) nearest = letter;
    if (nearest) nearest->GetBelow<TappableLetterCharacter>()->WaveToCamera();
}

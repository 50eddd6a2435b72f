#include "older/games/GamePortal.h"

#include "app/base/PrefsUtil.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/films/DownloadFailure.h"
#include "app/films/GameContentDownloadManager.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/map_pages/ChosenGame.h"
#include "app/map_pages/GameListing.h"
#include "app/map_pages/RewardContainerView.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "engine/base/WhileAlive.h"
#include "engine/draw/Picture.h"
#include "engine/motion/Tween.h"
#include "older/games/GamesMenuController.h"

#include <fmt/core.h>

COMPONENT(GamePortal)

void GamePortal::Fields(Archive& archive) {
    EACH_FIELD(archive, collapsedContent, expandedContent, picture, pictureOnFace, pictureOnPage, gamePicture,
               collapsedTitleText, collapsedDescriptionText, titleText, descriptionText, lockedOverlay,
               collapsedLessonLockedText, expandedLessonLockedLabel, newContentMark, closeButton, playButton,
               previewButton, rewardListButton, playButtonText, rewardsText);
}

void GamePortal::Setup(Asset<MinigameDataObjectSO> game, Ref<Object> openedPortalContainer) {
    minigame = std::move(game);
    placeInGrid = GetObject()->Parent();
    openedContainer = openedPortalContainer;
    pageColor = GameListing::Of(*minigame)->backgroundColor;
    gamePicture->Show(minigame->minigameType);
    collapsedTitleText->text = titleText->text = minigame->title;
    descriptionText->text = minigame->description;
    if (collapsedDescriptionText) collapsedDescriptionText->text = minigame->description;

    GetObject()->Get<CanvasButton>()->Clicked.Add(*this, [this] { OpenPortal(); });
    closeButton->Clicked.Add(*this, [this] { ClosePortal(); });
    playButton->Clicked.Add(*this, [this] { Start(Play()); });
    previewButton->Clicked.Add(*this, [this] { OnPreviewButtonClicked(); });
    rewardListButton->Clicked.Add(*this, [this] { OnRewardListButtonClicked(); });
    ShowLock();
    ShowRewards();
}

// --- Contents ---

int GamePortal::GetGameUnlockLessonIndex() const {
    int unlock = -1;
    for (auto& [lesson, game] : LessonDataManager::I()->MinigamesCurriculum()->All<MinigameDataObjectSO>())
        if (game->id == minigame->id) unlock = lesson;
    return unlock;
}

LessonLock GamePortal::Lock() const { return LessonDataManager::I()->GetLock(GetGameUnlockLessonIndex()); }

void GamePortal::ShowLock() {
    const LessonLock lock = Lock();
    lockedOverlay->SetActive(lock.IsLocked);
    collapsedLessonLockedText->text = expandedLessonLockedLabel->text = lock.Line();
    expandedLessonLockedLabel->GetObject()->SetActive(lock.IsLocked);
    playButton->GetObject()->SetActive(!lock.IsLocked);
    previewButton->GetObject()->SetActive(lock.IsLocked);
}

void GamePortal::ShowRewards() {
    const GameRewardState rewards = GameRewardState::Of(*minigame);
    newContentMark->SetActive(rewards.HasNewContent && !Lock().IsLocked);
    rewardListButton->GetObject()->SetActive(rewards.TotalPacks > 0);
    if (rewards.HasNewContent)
        rewardsText->text = "New!";
    else if (rewards.NextUnlockLessonNumber > 0)
        rewardsText->text = fmt::format("More at Lesson {}", rewards.NextUnlockLessonNumber);
    else
        rewardsText->text = fmt::format("{0}/{0} earned", rewards.TotalPacks);
}

// --- Growing ---

// Gives a rectangle a size and position between those of two objects anywhere on the canvas. At 0, it covers
// the first one, and at 1, the second.
static void PlaceBetween(CanvasRect& rect, const Object& first, const Object& second, float share) {
    const Affine worldToParent = rect.GetObject()->Parent()->ToWorld().Inverse();
    const auto boundsInParent = [&](const Object& object) {
        return (worldToParent * object.ToWorld()).Bounds(CanvasRect::BoundsOf(object));
    };
    const Rect from = boundsInParent(first), to = boundsInParent(second);
    rect.SetSize(LerpUnclamped(from.Size(), to.Size(), share));
    rect.GetObject()->localPosition = LerpUnclamped(from.Center(), to.Center(), share);
}

void GamePortal::LateFrame() {
    PlaceBetween(*GetObject()->Get<CanvasRect>(), *placeInGrid, *GetObject()->Parent(), growth);
    PlaceBetween(*picture, *pictureOnFace->GetObject(), *pictureOnPage->GetObject(), growth);
    GetObject()->Get<CanvasImage>()->color = Lerp(Color::White(), pageColor, growth);
    // The face fades out at the beginning, and the page fades in at the end.
    collapsedContent->alpha = std::clamp(1 - growth * 3, 0.f, 1.f);
    expandedContent->alpha = std::clamp(growth * 3 - 2, 0.f, 1.f);
    expandedContent->interactable = currentState == PortalState::Expanded;
}

void GamePortal::GrowTo(float targetGrowth, PortalState finalState) {
    Tweens::To([this] { return growth; }, [this](float value) { growth = value; }, targetGrowth, GrowSeconds)
        .SetEase(Ease::InOutCubic)
        .SetOwner(*this)
        .OnComplete([this, finalState] {
            currentState = finalState;
            if (finalState == PortalState::Collapsed) ReturnToGrid();
        });
}

void GamePortal::OpenPortal() {
    if (currentState != PortalState::Collapsed || openedContainer->IsActiveSelf()) return;
    currentState = PortalState::Expanding;
    AnalyticsManager::I().GameLandingViewed(minigame->analyticsTitle, Lock().IsLocked);
    PrefsUtil::RecordNewGameContentViewed(minigame->id);
    LessonMapEvents::OpeningGamePortal();
    openedContainer->SetActive(true);
    GetObject()->SetParent(openedContainer);
    expandedContent->GetObject()->SetActive(true);
    GrowTo(1, PortalState::Expanded);
}

void GamePortal::ClosePortal() {
    if (currentState != PortalState::Expanded) return;
    currentState = PortalState::Collapsing;
    GrowTo(0, PortalState::Collapsed);
}

void GamePortal::ReturnToGrid() {
    expandedContent->GetObject()->SetActive(false);
    GetObject()->SetParent(placeInGrid);
    openedContainer->SetActive(false);
    ShowRewards();
    LessonMapEvents::ClosingGamePortal();
}

// If the user leaves the menu while the page is open, the map has to know that the page is gone.
void GamePortal::Disabled() {
    if (currentState != PortalState::Collapsed) LessonMapEvents::ClosingGamePortal();
}

// --- The game ---

void GamePortal::SetPlayable(bool on) { playButton->interactable = previewButton->interactable = on; }

Routine GamePortal::Play() {
    SetPlayable(false);
    ChosenGame::ReportToServer(minigame->analyticsTitle);
    AnalyticsManager::I().GamePlay(minigame->analyticsTitle, Lock().IsLocked, GameLocation::Games);
    // The download may outlive this card, since closing the menu doesn't stop it.
    const auto showProgress = WhileAlive(
        *this, [this](float share) { playButtonText->text = fmt::format("{:.0f} %", share * 100); });
    bool isAvailable = true;
    if (minigame->isDownloadable)
        isAvailable = co_await GameContentDownloadManager::Instance().DownloadGameAsync(
            minigame->downloadableSceneKey, showProgress, {});
    if (isAvailable) co_return ChosenGame::Open(*minigame);
    SetPlayable(true);
    playButtonText->text = "Play";
    DownloadFailure::ShowToaster(DownloadsManager::DownloadStatus::ConnectionError, "game");
}

void GamePortal::OnPreviewButtonClicked() {
    const auto play = WhileAlive(*this, [this] { Start(Play()); });
    GrownupGateSpawner::I().SpawnGrownupGateWithGamePreview(
        play, GrownupGateAnalyticsDestination::GameUnlock, Lock().UnlockLessonNumber - 1,
        Resources::Load<Picture>(minigame->gameIconSprite), minigame->title);
}

void GamePortal::OnRewardListButtonClicked() {
    if (currentState != PortalState::Expanded) return;
    GetObject()->GetInParents<GamesMenuController>()->ShowContentRewardList(*minigame);
    ShowRewards(); // the new rewards have been seen, so their marks disappear
}

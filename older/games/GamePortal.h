// GamePortal: a game's card in the older games menu. When tapped, it grows into a page that covers the menu
// and has a button to play. Grown-ups can open a game before its lesson unlocks it.
#pragma once

#include "app/curriculum/LessonDataManager.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasText.h"
#include "older/games/GamePicture.h"

class GamePortal : public Script {
public:
    MEMBER_ENUM(PortalState, Expanded, Collapsed, Expanding, Collapsing)

    // The card must already be in place. It opens inside openedPortalContainer, where only one card can be
    // open at a time.
    void Setup(Asset<MinigameDataObjectSO> game, Ref<Object> openedPortalContainer);

    PortalState CurrentState() const { return currentState; }
    void OpenPortal();
    void ClosePortal();
    int GetGameUnlockLessonIndex() const; // in the default sequence; -1 if unlocked from the start

    void Fields(Archive& archive) override;

private:
    static constexpr double GrowSeconds = 0.5;

    void LateFrame() override;
    void Disabled() override;
    void GrowTo(float targetGrowth, PortalState finalState);
    void ReturnToGrid();
    void ShowLock();
    void ShowRewards();
    LessonLock Lock() const;
    void SetPlayable(bool on);
    Routine Play();
    void OnPreviewButtonClicked();
    void OnRewardListButtonClicked();

    Asset<MinigameDataObjectSO> minigame;
    Ref<Object> placeInGrid, openedContainer;
    PortalState currentState = PortalState::Collapsed;
    float growth = 0; // from 0 (a card) to 1 (a page that covers the menu)
    Color pageColor;

    Ref<CanvasGroup> collapsedContent, expandedContent; // the card's face, and its page
    Ref<CanvasRect> picture, pictureOnFace, pictureOnPage;
    Ref<GamePicture> gamePicture;
    Ref<CanvasText> collapsedTitleText, titleText, descriptionText;
    Ref<CanvasText> collapsedDescriptionText; // only on cards that are wide enough
    Ref<Object> lockedOverlay;
    Ref<CanvasText> collapsedLessonLockedText, expandedLessonLockedLabel;
    Ref<Object> newContentMark;
    Ref<CanvasButton> closeButton, playButton, previewButton, rewardListButton;
    Ref<CanvasText> playButtonText, rewardsText;
};

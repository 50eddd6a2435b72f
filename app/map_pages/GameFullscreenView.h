// GameFullscreenView: a game's page, with a large card and a play button, or a choice of levels. It opens
// with a disc in the game's color that grows from the tapped point. The play button raises
// MapTabEvents::PlayButtonClicked.
#pragma once

#include "app/curriculum/LessonDataManager.h"
#include "app/game_cards/LevelSelectView.h"
#include "app/map_pages/CircleWipeView.h"
#include "app/map_pages/GameListing.h"
#include "app/map_pages/MapCover.h"
#include "app/map_pages/RewardContainerView.h"

class GameFullscreenView : public UIView {
public:
    explicit GameFullscreenView(Held<Element> topElement)
        : UIView(std::move(topElement), /*hideOnAwake*/ true) {}

    // Ignored while the disc is moving, as are the back buttons. The tap's position is in points.
    void ShowGameFullscreen(const GameListing& listing, const MinigameDataObjectSO& game,
                            const GameRewardState& rewards, const LessonLock& lock, Vector2 tapPosition);
    void ShowGameLevelSelect(const GameListing& listing, const MinigameDataObjectSO& game,
                             const std::vector<GameLevelInfo>& levels, Vector2 tapPosition);
    void CloseFullscreen();

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    bool IsTransitioning() const { return !circleWipe->IsHidden(); }
    void Open(const GameListing& listing, Vector2 tapPosition, std::function<void()> showContent);
    void PlaySlideInAnimations();

    Held<CircleWipeView> circleWipe;
    Held<RewardContainerView> rewardContainer;
    Held<LevelSelectView> levelSelect;
    Held<GameCardView> card;
    std::string shownGameKey;
    Held<MapCover> cover;
};

// LevelSelectView: the page where a child chooses a level of a game, below the game's card. It reports taps
// through GameLevelSelectEvents.
//
//     levels = Make<LevelSelectView>(page->Q("PageGameLevelSelect"), /*hideOnAwake*/ true);
//     levels->BuildCharacterAnimationView(MinigameType::WordBuilding); // the game's card
//     levels->SetHeaderData("Word Building");
//     levels->SetLevels(GameLevelInfo::BuildFromCurriculum(*curriculum, MinigameType::WordBuilding));
//     levels->CenterOnLevel(12);
//     levels->Show();
#pragma once

#include "app/game_cards/GameCardView.h"
#include "app/game_cards/LevelButtonView.h"

class LevelSelectView : public UIView {
public:
    using UIView::UIView;

    void BuildCharacterAnimationView(MinigameType game);
    void SetHeaderData(const std::string& title);
    // The star of a level that has just been won lands with a bounce.
    void SetLevels(const std::vector<GameLevelInfo>& levels, int animateStarForIndex = -1);
    void CenterOnLevel(int index); // takes effect once the page is shown
    void Show() override;
    void Hide() override;

protected:
    void RegisterButtonCallbacks() override;

private:
    void MakeButtons(size_t count);

    Held<GameCardView> card;
    std::vector<Held<LevelButtonView>> buttons;
    ScheduledStep centering;
};

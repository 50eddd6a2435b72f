#include "app/game_cards/LevelSelectView.h"

#include "app/qvui/events/GameLevelSelectEvents.h"
#include "engine/input/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/ScrollView.h"

void LevelSelectView::RegisterButtonCallbacks() {
    TopElement->Q("BackButton")->On<Click>(*this, [](Click& event) {
        event.Stop();
        GameLevelSelectEvents::ButtonTapped();
        GameLevelSelectEvents::BackButtonPressed();
    });
    TopElement->On<Click>(*this, [](Click& event) {
        const Touch* touch = Input::Find(event.pointer);
        if (touch && !Input::HasMoved(touch->downPosition, touch->position))
            GameLevelSelectEvents::BackgroundTapped();
    });
}

void LevelSelectView::BuildCharacterAnimationView(MinigameType game) {
    card = GameCardView::Instantiate(game, TopElement->Q("CharacterContainer"));
}

void LevelSelectView::Show() {
    UIView::Show();
    if (card) card->Show();
}

void LevelSelectView::Hide() {
    UIView::Hide();
    if (card) card->Hide();
}

void LevelSelectView::SetHeaderData(const std::string& title) {
    TopElement->Q<Label>("TitleLabel")->SetText(title);
}

void LevelSelectView::SetLevels(const std::vector<GameLevelInfo>& levels, int animateStarForIndex) {
    if (buttons.size() != levels.size()) MakeButtons(levels.size());
    const int next = GameLevelInfo::GetLowestUncompletedIndex(levels);
    for (int i = 0; i < int(levels.size()); ++i) {
        auto& button = buttons[size_t(i)];
        button->SetData(i, levels[size_t(i)], i == animateStarForIndex);
        button->Top()->SetClass("level-button--next", i == next);
    }
}

void LevelSelectView::MakeButtons(size_t count) {
    auto grid = TopElement->Q("LevelGrid");
    centering.Cancel();
    buttons.clear();
    grid->Clear();
    auto layout = Resources::Load<LayoutTemplate>("Layouts/Components/GameLevelSelect/LevelButton");
    while (buttons.size() < count) buttons.push_back(Make<LevelButtonView>(layout->AddTo(*grid)));
}

void LevelSelectView::CenterOnLevel(int index) {
    if (index < 0 || index >= int(buttons.size())) return;
    auto center = [this, button = buttons[size_t(index)]->Top()] {
        if (button->Box().height == 0) return; // until the page is shown, the button has no place
        auto scroll = TopElement->Q<ScrollView>("LevelScrollView");
        scroll->SetOffset({0, button->Box().Center().y - scroll->Viewport()->Box().height / 2});
        centering.Cancel();
    };
    centering.Cancel();
    centering = TopElement->ScheduleEvery(*this, 0, center); // tries in every frame, until it succeeds
}

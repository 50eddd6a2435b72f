#include "app/map_pages/GameCellView.h"

#include "app/game_cards/MinigameTypeMapping.h"
#include "app/qvui/events/MapTabEvents.h"
#include "engine/draw/Picture.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"

#include <fmt/core.h>

void GameCellView::SetVisualElements() {
    TopElement->Q<Label>("GameTitle")->SetText(data->title);
    if (data->isPrintable)
        TopElement->Q("GameIcon")->Style().backgroundImage = Resources::Load<Picture>(data->gameIconSprite);
    else
        card = GameCardView::Instantiate(data->minigameType, TopElement->Q("AnimationContainer"));
}

void GameCellView::SetNextPackLesson(int lessonNumber) {
    TopElement->Q("NextPackContainer")->SetDisplayed(lessonNumber >= 1);
    TopElement->Q<Label>("NextPackLesson")->SetText(fmt::format("Lesson {}", lessonNumber));
}

void GameCellView::SetCardAnimated(bool isAnimated) {
    if (card) card->SetShown(isAnimated);
}

void GameCellView::OnTapped(const PointerUp& event) {
    const std::string key = MinigameTypeMapping::ToViewDataKey(data->minigameType);
    if (data->isPrintable)
        MapTabEvents::PrintableCellTapped(key);
    else
        MapTabEvents::GameCellTapped(key, event.position);
}

// LevelButtonView: a card with the number of a game's level: done, open, or locked until a later lesson.
#pragma once

#include "app/game_cards/GameLevelInfo.h"
#include "app/qvui/TappableView.h"

class LevelButtonView : public TappableView {
public:
    // When pressed, the card keeps its size but moves down by 2 points.
    explicit LevelButtonView(Held<Element> topElement)
        : TappableView(std::move(topElement), /*hideOnAwake*/ false, 1, 2) {}

    void SetData(int levelIndex, const GameLevelInfo& info, bool shouldAnimateStar);

protected:
    void RegisterButtonCallbacks() override;
    Ref<Element> AnimationTarget() const override { return TopElement->Q("Card"); }
    void OnTapped(const PointerUp& event) override;

private:
    int levelIndex = 0;
    bool isInteractable = false;
    TaskHandle shaking;
};

// LevelButtonView: a level of a game, as a card with its number: done, open, or still to be brought by a
// lesson.
#pragma once

#include "app/game_cards/GameLevelInfo.h"
#include "app/qvui/TappableView.h"

class LevelButtonView : public TappableView {
public:
    // It keeps its size under a finger, and goes down by 2 points.
    explicit LevelButtonView(Held<Element> topElement) : TappableView(std::move(topElement), false, 1, 2) {}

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

// GameCardView: a game's card, with a small scene that's animated while it's shown.
//
//     card = GameCardView::Instantiate(MinigameType::PartyTime, page->Q("Card"));
//     card->Show();
//
// The card fills the width of its container.
#pragma once

#include "app/curriculum/LessonRewards.h"
#include "app/qvui/UIView.h"
#include "engine/base/Random.h"
#include "engine/motion/Tween.h"

class GameCardView : public UIView {
public:
    // Returns null for a game to print, which has no card.
    static Held<GameCardView> Instantiate(MinigameType game, const Ref<Element>& container);

    void Show() override; // restarts the card's animations
    void Hide() override;

protected:
    using UIView::UIView;
    void RegisterButtonCallbacks() override;
    void Ended() override;

    virtual void Begin() = 0; // starts all its animations, which loop forever

    struct Range {
        float min, max;
        float RandomValue() const { return Random::Range(min, max); }
    };
    enum class Motion { Horizontal, Vertical, Rotation };
    struct Swing {
        float amount; // in each direction, in points or degrees
        double seconds;
        double start = 0; // how far into the swing it starts, in seconds
    };
    Ref<Element> Part(const std::string& name) const { return TopElement->Q(name); }
    void StartSwing(const Ref<Element>& part, Motion motion, const Swing& swing, Ease ease = Ease::InOutSine);
    // Repeats a brief change, such as closing an eye, after random pauses.
    void RepeatBriefChange(Range pause, double duration, const std::function<void(bool isOn)>& change);
    void Run(Tween movement);

private:
    void Stop();

    std::vector<Tween> movements;
};

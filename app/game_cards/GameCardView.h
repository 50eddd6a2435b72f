// GameCardView: the card of a game: a small scene that moves for as long as it is shown.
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
    // None for a game that is printed.
    static Held<GameCardView> Instantiate(MinigameType game, const Ref<Element>& container);

    void Show() override; // begins anew
    void Hide() override;

protected:
    using UIView::UIView;
    void RegisterButtonCallbacks() override;
    void Ended() override;

    virtual void Begin() = 0; // all its movements, which are endless

    struct Range {
        float least, most;
        float Draw() const { return Random::Range(least, most); }
    };
    enum class Way { X, Y, Turn };
    struct Swing {
        float amount; // to both sides, in points or degrees
        double seconds;
        double start = 0; // as if it had swung so long already
    };
    Ref<Element> Part(const std::string& name) const { return TopElement->Q(name); }
    void Move(const Ref<Element>& part, Way way, const Swing& swing, Ease ease = Ease::InOutSine);
    // A change that comes after a pause and goes again, such as shutting an eye.
    void NowAndThen(Range pause, double lasts, const std::function<void(bool)>& change);
    void Run(Tween movement);

private:
    void Stop();

    std::vector<Tween> movements;
};

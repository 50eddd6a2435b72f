// UIView: part of a page: one element and everything that happens in it.
//
//     class Greeting : public UIView {
//         using UIView::UIView;
//         void SetVisualElements() override { name = TopElement->Q<Label>("Name"); }
//         void RegisterButtonCallbacks() override {
//             TopElement->Q("Wave")->On<Click>(*this, [this](Click&) { name->SetText("Hello!"); });
//         }
//         Ref<Label> name;
//     };
//     greeting = Make<Greeting>(page->Q("Greeting"));
//
// The code that creates a view holds it. Releasing the view ends its handlers, steps and tweens.
#pragma once

#include "app/qvui/QvuiGlobalSettings.h"
#include "app/qvui/StyleClassConsts.h"
#include "engine/base/Task.h"
#include "engine/ui/Element.h"

class UIView : public Kept {
public:
    explicit UIView(Held<Element> topElement, bool hideOnAwake = false); // if true, the view starts hidden

    virtual void Show();
    virtual void Hide();
    void SetShown(bool isShown);
    bool IsHidden() const; // whether Hide was called last, regardless of the style sheets
    Ref<Element> Top() const { return TopElement; }

protected:
    // Calls SetVisualElements, which looks up the elements, and then RegisterButtonCallbacks.
    void Initialize() override;
    virtual void SetVisualElements() {}
    virtual void RegisterButtonCallbacks() {}

    // For actions with several steps, such as showing and hiding. A new turn cancels the rest of the previous
    // one, whose task then ends as if it were complete:
    //
    //     int turn = NextTurn();
    //     if (!co_await Pause(turn, 10)) co_return;
    int NextTurn() { return ++turn; }
    Task<bool> Pause(int ofTurn, double milliseconds);      // false if the turn is over
    Task<bool> Transition(int ofTurn, TaskHandle movement); // the same, but waits for the movement to end
    Task<bool> Transition(int ofTurn) { return Transition(ofTurn, TopElement->TransitionsDone()); }
    bool IsTurnOver(int ofTurn) const { return turn != ofTurn || !IsAlive(); }

    const Held<Element> TopElement;

private:
    const bool hideOnAwake;
    int turn = 0;
};

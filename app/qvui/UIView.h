// UIView: a part of a page: one element with all that happens in it.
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
// Whoever makes a view holds it; its handlers, steps and tweens end when the holder lets go.
#pragma once

#include "app/qvui/QvuiGlobalSettings.h"
#include "app/qvui/StyleClassConsts.h"
#include "engine/base/Task.h"
#include "engine/ui/Element.h"

class UIView : public Kept {
public:
    explicit UIView(Held<Element> topElement, bool hideOnAwake = false);

    virtual void Show();
    virtual void Hide();
    void SetShown(bool isShown);
    bool IsHidden() const; // whether Hide was called last, whatever the style sheets say
    Ref<Element> Top() const { return TopElement; }

protected:
    // First SetVisualElements, which looks for the elements in it, then RegisterButtonCallbacks.
    void Initialize() override;
    virtual void SetVisualElements() {}
    virtual void RegisterButtonCallbacks() {}

    // For what takes several steps, such as showing and hiding. A new turn ends what is left of the one
    // before, whose task then ends as if all had been done:
    //
    //     int turn = NextTurn();
    //     if (!co_await Pause(turn, 10)) co_return;
    int NextTurn() { return ++turn; }
    Task<bool> Pause(int ofTurn, double milliseconds); // whether the turn still holds
    Task<bool> Transition(int ofTurn, TaskHandle movement); // the same, once the movement is over
    Task<bool> Transition(int ofTurn) { return Transition(ofTurn, TopElement->TransitionsDone()); }
    bool IsOver(int ofTurn) const { return turn != ofTurn || !IsAlive(); }

    const Held<Element> TopElement;

private:
    const bool hideOnAwake;
    int turn = 0;
};

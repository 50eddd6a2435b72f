// SuggestedActivitiesItem: the card of something to do. A tap tells SuggestedActivitiesEvents what was
// chosen.
#pragma once

#include "app/companions/SuggestedActivitiesDataService.h"
#include "app/game_cards/GameCardView.h"
#include "app/media/ButtonSound.h"
#include "app/qvui/TappableView.h"
#include "engine/ui/Label.h"

class ChildModel;

class SuggestedActivitiesItem : public TappableView {
public:
    using TappableView::TappableView;
    static Held<SuggestedActivitiesItem> Instantiate(const Ref<Element>& row); // at its end

    // The card of an activity that names no book shows the fallback book.
    void SetData(const IndexedSuggestedActivity& activity, const ChildModel& child,
                 const Asset<BookDataObjectSO>& fallbackBook);
    void ShowAnimation(); // the card of a game moves
    void HideAnimation();
    void Bounce(double delay);
    Tween AnimateCompletedStar(std::function<void()> onLanding); // the star lands after a while

    bool IsInteractable = false; // as soon as the sheet stands still

protected:
    Ref<Element> AnimationTarget() const override { return TopElement->Q("Card"); }
    void RegisterButtonCallbacks() override;
    void OnTapped(const PointerUp& event) override;

private:
    void FillDescription();
    void ShowPicture(const Asset<BookDataObjectSO>& fallbackBook);
    void ShowBook(const BookDataObjectSO& book);
    void ShowSound();

    IndexedSuggestedActivity shown;
    std::string fullDescription, shortDescription;
    Held<GameCardView> game;
    Held<ButtonSound> sound;
};

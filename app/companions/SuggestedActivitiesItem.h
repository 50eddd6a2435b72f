// SuggestedActivitiesItem: an activity's card. Tapping it reports the choice through
// SuggestedActivitiesEvents.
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
    static Held<SuggestedActivitiesItem> Instantiate(const Ref<Element>& row); // appends it to the row

    // A book's card shows the fallback book if the activity doesn't name one.
    void SetData(const IndexedSuggestedActivity& activity, const ChildModel& child,
                 const Asset<BookDataObjectSO>& fallbackBook);
    void ShowAnimation(); // animates a game's card
    void HideAnimation();
    void Bounce(double delay);
    Tween AnimateCompletedStar(std::function<void()> onLanding); // calls back when the star lands

    bool IsInteractable = false; // true once the sheet has stopped moving

protected:
    Ref<Element> AnimationTarget() const override { return TopElement->Q("Card"); }
    void RegisterButtonCallbacks() override;
    void OnTapped(const PointerUp& event) override;

private:
    void FillDescription();
    // Shows a book, a game, a picture or a sound, depending on the activity.
    void ShowPreview(const Asset<BookDataObjectSO>& fallbackBook);
    void ShowElementsFor(SuggestedActivityType type); // hides those that only other types use
    void ShowBook(const BookDataObjectSO& book);
    void ShowSound();

    IndexedSuggestedActivity shownActivity;
    std::string fullDescription, shortDescription;
    Held<GameCardView> game;
    Held<ButtonSound> sound;
};

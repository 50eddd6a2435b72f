// SuggestedActivitiesView: the sheet of activities to do until the next lesson, as a row of cards from Ruzu's
// pocket. It reports taps through SuggestedActivitiesEvents.
#pragma once

#include "app/companions/SuggestedActivitiesItem.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"

class SuggestedActivitiesView : public UIView {
public:
    using UIView::UIView;

    Event<> StarLanding; // raised when the star appears on its card

    void Show() override;
    void Hide() override;

    // justCompletedIndex is the activityIndex of an activity that gets its star now. The sheet can't be
    // closed until the star lands. The fallback book is for activities that don't name one.
    void SetData(const std::vector<IndexedSuggestedActivity>& activities, const ChildModel& child,
                 const Asset<BookDataObjectSO>& fallbackBook, std::optional<int> justCompletedIndex = {});
    void SetItemsInteractable(bool on);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    Task<> Open();
    Task<> Close();
    void PlayIntroAnimation();
    void ScrollToCenter(const Ref<Element>& card); // waits until the card is laid out
    void Dismiss();

    Ref<Label> titleLabel;
    std::string titleLabelTemplate;
    Ref<Element> itemContainer;
    Ref<ScrollView> scrollView;
    std::vector<Held<SuggestedActivitiesItem>> items;
    Tween star;
    bool isShown = false; // true from Show to Hide
    bool isOpen = false;  // true once the sheet has arrived, until it starts to close
};

// SuggestedActivitiesView: the sheet of activities to do until the next lesson, as a row of cards from Ruzu's
// pocket.
#pragma once

#include "app/companions/SuggestedActivitiesItem.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"

class SuggestedActivitiesView : public UIView {
public:
    using UIView::UIView;

    Event<> StarLanding;

    void Show() override;
    void Hide() override;

    // An activity that was just completed gets its star now. The sheet can't be closed until the star lands.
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
    void ScrollToCenter(const Ref<Element>& card);
    void Dismiss();

    Ref<Label> titleLabel;
    std::string titleLabelTemplate;
    Ref<Element> itemContainer;
    Ref<ScrollView> scrollView;
    std::vector<Held<SuggestedActivitiesItem>> items;
    Tween star;
    bool isShown = false; // also true while opening
    bool isOpen = false;
};

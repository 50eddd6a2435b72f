#include "app/companions/SuggestedActivitiesView.h"

#include "app/base/ChildDataHelpers.h"
#include "app/qvui/events/RuzuCharacterEvents.h"
#include "app/qvui/events/SuggestedActivitiesEvents.h"
#include "app/user/ChildModel.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"

static constexpr double LandingDuration = 0.3, AnimItemDelay = 0.1; // in seconds
static constexpr double ClosingDuration = 300;                      // in milliseconds

void SuggestedActivitiesView::SetVisualElements() {
    titleLabel = TopElement->Q<Label>("TitleLabelEnd");
    titleLabelTemplate = titleLabel->Text();
    itemContainer = TopElement->Q("ItemContainer");
    scrollView = TopElement->Q<ScrollView>("Content");
}

void SuggestedActivitiesView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("CloseButton")->Clicked.Add(*this, [this] { Dismiss(); });
    TopElement->Q<Button>("RuzuContainer")->Clicked.Add(*this, [] {
        RuzuCharacterEvents::ClickedRuzuInteraction();
    });
}

void SuggestedActivitiesView::Dismiss() {
    if (isOpen && !star.IsActive()) SuggestedActivitiesEvents::ClosingSuggestedActivities();
}

// --- Opening and closing ---

void SuggestedActivitiesView::Show() {
    if (isShown) return;
    isShown = true;
    Open().Forget();
}

void SuggestedActivitiesView::Hide() {
    if (!isShown) return UIView::Hide();
    isShown = false;
    Close().Forget();
}

Task<> SuggestedActivitiesView::Open() {
    const int turn = NextTurn();
    scrollView->SetOffset({});
    SetItemsInteractable(false);
    TopElement->RemoveClass(StyleClassConsts::SheetClosing);
    UIView::Show();
    if (!co_await Pause(turn, QvuiGlobalSettings::ClassUpdatePreDelayDurationInMilliseconds)) co_return;
    TopElement->AddClass(StyleClassConsts::SheetActive);
    const bool isStillOpening = co_await Pause(turn, QvuiGlobalSettings::TransitionDurationInMilliseconds);
    if (!isStillOpening) co_return;
    isOpen = true;
    SetItemsInteractable(true);
    SuggestedActivitiesEvents::OpenedSuggestedActivities();
}

Task<> SuggestedActivitiesView::Close() {
    const int turn = NextTurn();
    isOpen = false;
    SetItemsInteractable(false);
    TopElement->AddClass(StyleClassConsts::SheetClosing);
    TopElement->RemoveClass(StyleClassConsts::SheetActive);
    const bool isStillClosing = co_await Pause(turn, ClosingDuration);
    if (!isStillClosing) co_return;
    TopElement->RemoveClass(StyleClassConsts::SheetClosing);
    UIView::Hide();
    SuggestedActivitiesEvents::ClosedSuggestedActivities();
}

// --- The cards ---

static bool IsAwayFromScreen(const IndexedSuggestedActivity& activity) {
    const auto type = activity.activityInfo.suggestedActivityType;
    return type == SuggestedActivityType::Printable || type == SuggestedActivityType::Find;
}

// Activities away from the screen come first. A gap separates them from the others.
static bool HasGapBefore(const std::vector<IndexedSuggestedActivity>& activities, size_t index) {
    return index > 0 && IsAwayFromScreen(activities[index - 1]) && !IsAwayFromScreen(activities[index]);
}

void SuggestedActivitiesView::SetData(const std::vector<IndexedSuggestedActivity>& activities,
                                      const ChildModel& child, const Asset<BookDataObjectSO>& fallbackBook,
                                      std::optional<int> justCompletedIndex) {
    star.Stop();
    items.clear();
    titleLabel->SetText(
        ChildDataHelpers::InsertChildData(titleLabelTemplate, child.childsName, child.childsGender));
    TopElement->Q("Avatar")->Style().backgroundImage = child.GetAvatar();
    itemContainer->Clear();
    for (size_t i = 0; i < activities.size(); ++i) {
        IndexedSuggestedActivity activity = activities[i];
        // A late sync may have replaced the activity that the child has just done. The new one at the same
        // index isn't completed, and gets no star.
        const bool isJustDone = activity.isCompleted && justCompletedIndex == activity.activityIndex;
        if (isJustDone) activity.isCompleted = false; // hides the star until AnimateCompletedStar shows it

        auto& item = items.emplace_back(SuggestedActivitiesItem::Instantiate(itemContainer));
        item->SetData(activity, child, fallbackBook);
        item->Top()->SetClass("activity-item--begins-group", HasGapBefore(activities, i));
        if (isJustDone) {
            star = item->AnimateCompletedStar([this] { StarLanding(); });
            ScrollToCenter(item->Top());
        }
    }
    SetItemsInteractable(isOpen);
    if (!justCompletedIndex) PlayIntroAnimation();
}

void SuggestedActivitiesView::SetItemsInteractable(bool on) {
    for (auto& item : items) item->IsInteractable = on;
}

void SuggestedActivitiesView::PlayIntroAnimation() {
    RuzuCharacterEvents::TriggerRuzuLandingAnimation();
    double delay = LandingDuration;
    for (auto& item : items) {
        delay += AnimItemDelay;
        item->Bounce(delay);
    }
}

void SuggestedActivitiesView::ScrollToCenter(const Ref<Element>& card) {
    const auto scroll = [this, card] {
        const float viewportWidth = scrollView->Viewport()->Box().width;
        const Vector2 center = card->To(scrollView->Content(), card->Box().Size() / 2);
        scrollView->SetOffset({center.x - viewportWidth / 2, 0});
    };
    // The first layout doesn't include the margins of the SafeArea around the cards. A scheduled step runs
    // after the second layout, which does.
    card->Once<GeometryChanged>(*this,
                                [this, card, scroll](GeometryChanged&) { card->Schedule(*this, scroll); });
}

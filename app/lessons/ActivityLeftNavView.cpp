#include "app/lessons/ActivityLeftNavView.h"

#include "app/qvui/events/LessonEvents.h"
#include "engine/ui/Button.h"

void ActivityLeftNavView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("CloseActivity")->Clicked.Add(*this, [this] {
        LessonEvents::ActivityBackButtonPressed(currentPage);
    });
    // The first page's stars wait until the task is open. UpdateState shows them whenever the page changes.
    LessonEvents::CompletedTaskOpenTransition.Add(*this, [this] { ShowStars(); });
}

void ActivityLeftNavView::SetInitialState(int totalPages) {
    currentPage = 0;
    dots->SetDisplayed(totalPages > 1);
    dots->SetClass("activity-indicator-container--small", totalPages >= PagesThatNeedSmallDots);
    dots->Clear();
    for (int i = 0; i < totalPages; ++i) dots->Add<Element>()->AddClass("activity-indicator");
}

void ActivityLeftNavView::UpdateState(int page) {
    const bool hasMoved = page != currentPage;
    currentPage = page;
    for (int i = 0; i < int(dots->ChildCount()); ++i) {
        dots->Child(i)->SetClass("activity-indicator--complete", i < page);
        dots->Child(i)->SetClass("activity-indicator--active", i == page);
    }
    if (hasMoved) ShowStars();
}

void ActivityLeftNavView::ShowStars() {
    if (dots->IsDisplayed()) LessonEvents::TriggerNextActivityParticles();
}

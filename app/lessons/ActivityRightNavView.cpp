#include "app/lessons/ActivityRightNavView.h"

#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/events/LessonEvents.h"

void ActivityRightNavView::SetVisualElements() {
    previousButton = TopElement->Q<Button>("PreviousButton");
    nextButton = TopElement->Q<Button>("NextButton");
    tipsButton = TopElement->Q<Button>("TipsButton");
    dots = TopElement->Q("ActivityIndicatorContainer");
}

void ActivityRightNavView::RegisterButtonCallbacks() {
    previousButton->Clicked.Add(*this, [] { LessonEvents::ActivityPreviousButtonPressed(); });
    nextButton->Clicked.Add(*this, [] { LessonEvents::ActivityNextButtonPressed(); });
    tipsButton->Clicked.Add(*this, [this] { LessonEvents::ShowTaskTips(currentTask); });
    LessonEvents::CompletedTaskOpenTransition.Add(*this, [this] { ShowStars(); }); // at the first page
}

void ActivityRightNavView::SetInitialState(Ref<LessonTask> task, bool isGrownupLesson, int totalPages) {
    currentTask = std::move(task);
    currentPage = 0;
    pageCount = totalPages;
    tipsButton->SetDisplayed(!isGrownupLesson);
    previousButton->SetDisplayed(pageCount > 1);
    dots->SetDisplayed(pageCount > 1);
    dots->SetClass("activity-indicator-container--small", pageCount >= PagesThatNeedSmallDots);
    dots->Clear();
    for (int i = 0; i < pageCount; ++i) dots->Add<Element>()->AddClass("activity-indicator");
}

void ActivityRightNavView::UpdateState(int page, bool canGoOn) {
    ShowDots(page);
    const bool isLast = page + 1 >= pageCount;
    previousButton->SetEnabled(page > 0);
    nextButton->SetEnabled(canGoOn);
    nextButton->SetClass("activity__button-navigate--complete", isLast);
    AskForLastTap(isLast && canGoOn);
}

void ActivityRightNavView::ShowDots(int page) {
    const bool hasMoved = page != currentPage;
    currentPage = page;
    for (int i = 0; i < pageCount; ++i) {
        dots->Child(i)->SetClass("activity-indicator--complete", i < page);
        dots->Child(i)->SetClass("activity-indicator--active", i == page);
    }
    if (hasMoved) ShowStars();
}

void ActivityRightNavView::ShowStars() {
    if (dots->IsDisplayed()) LessonEvents::TriggerNextActivityParticles();
}

void ActivityRightNavView::AskForLastTap(bool on) {
    if (std::exchange(asksForLastTap, on) != on) ButtonExtensions::AskForLastTap(nextButton, on);
}

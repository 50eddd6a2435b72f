#include "app/lessons/ActivityRightNavView.h"

#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/events/LessonEvents.h"

void ActivityRightNavView::SetVisualElements() {
    previousButton = TopElement->Q<Button>("PreviousButton");
    nextButton = TopElement->Q<Button>("NextButton");
    tipsButton = TopElement->Q<Button>("TipsButton");
}

void ActivityRightNavView::RegisterButtonCallbacks() {
    previousButton->Clicked.Add(*this, [] { LessonEvents::ActivityPreviousButtonPressed(); });
    nextButton->Clicked.Add(*this, [] { LessonEvents::ActivityNextButtonPressed(); });
    tipsButton->Clicked.Add(*this, [this] { LessonEvents::ShowTaskTips(currentTask); });
}

void ActivityRightNavView::SetInitialState(Ref<LessonTask> task, bool isGrownupLesson, int totalPages) {
    currentTask = std::move(task);
    pageCount = totalPages;
    tipsButton->SetDisplayed(!isGrownupLesson);
    previousButton->SetDisplayed(pageCount > 1);
}

void ActivityRightNavView::UpdateState(int page, bool canGoForward) {
    const bool isLastPage = page + 1 >= pageCount;
    previousButton->SetEnabled(page > 0);
    nextButton->SetEnabled(canGoForward);
    nextButton->SetClass("activity__button-navigate--complete", isLastPage);
    SetLastTapHint(isLastPage && canGoForward);
}

void ActivityRightNavView::SetLastTapHint(bool on) {
    if (on == hasLastTapHint) return;
    hasLastTapHint = on;
    ButtonExtensions::SetLastTapHint(nextButton, on);
}

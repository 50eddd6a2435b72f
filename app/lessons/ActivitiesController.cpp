#include "app/lessons/ActivitiesController.h"

#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/BookEvents.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/qvui/events/LetterTracingEvents.h"
#include "engine/base/Log.h"

void ActivitiesController::InstantiateViews() {
    container = Make<UIView>(RootElement, /*hideOnAwake*/ true);
    scrollView = Make<ActivityScrollView>(RootElement->Q("ActivitiesContent"));
    leftNav = Make<ActivityLeftNavView>(RootElement->Q("LeftNav"));
    rightNav = Make<ActivityRightNavView>(RootElement->Q("RightNav"));
    RegisterEvents();
}

void ActivitiesController::RegisterEvents() {
    using Events = LessonEvents;
    Events::ActivityNextButtonPressed.Add(*this, [this] { OnNextButtonPressed(); });
    Events::ActivityPreviousButtonPressed.Add(*this, [this] { OnPreviousButtonPressed(); });
    Events::ActivityCompleted.Add(*this, [this] { UpdateNavigation(); });
    Events::AnimationDebounce.Add(*this, [this](bool on) { shouldIgnoreButtonPresses = on; });
    Events::MultiPageActivityReachedLastPage.Add(*this, [this] { OnMultiPageActivityReachedLastPage(); });
    Events::MultiPageActivityChangedPage.Add(
        *this, [this](int localPageIndex) { OnMultiPageActivityChangedPage(localPageIndex); });
    Events::MovedToActivity.Add(*this, [this](int activityIndex) { // loads the next activity's pictures
        if (auto next = scrollView->GetActivityViewAtIndex(size_t(activityIndex) + 1))
            ElementExtensions::PreparePictures(*next->Top());
    });

    // A task's own book takes the place of its pages. RenderActivities shows the pages of the next task.
    Events::OpenedCanvasBookLessonActivity.Add(*this, [this] { scrollView->Hide(); });
    // In reference mode, a book is opened from another page, and closing it leads back there.
    Events::OpenedCanvasBookInReferenceMode.Add(*this, [this] { HideAll(); });
    Events::ClosedCanvasBookInReferenceMode.Add(*this, [this] { ShowAll(); });

    // While the child reads or traces letters, the book or the letters take up the whole screen.
    BookEvents::OnBookOpeningStarted.Add(*this, [this] {
        ShowBars(false);
        if (auto view = CurrentView()) view->MarkComplete(); // no matter how far the child reads
    });
    BookEvents::OnBookClosed.Add(*this, [this] { ShowBars(true); });
    LetterTracingEvents::OpeningTracingAndWriting.Add(*this, [this] {
        RootElement->AddClass("activities--transparent");
        ShowBars(false);
    });
    LetterTracingEvents::ClosingTracingAndWriting.Add(*this, [this] {
        RootElement->RemoveClass("activities--transparent");
        ShowBars(true);
    });
}

void ActivitiesController::ShowBars(bool visible) {
    leftNav->SetShown(visible);
    rightNav->SetShown(visible);
}

// --- Opening and closing ---

Task<> ActivitiesController::RenderActivities(Held<LessonTask> task, bool isGrownupLesson) {
    CloseActivities();
    currentTask = task;
    SetBackground(*task);
    ShowAll();
    ShowBars(true);
    scrollView->Show();

    auto& activities = task->taskData->activities;
    for (int i = 0; i < int(activities.size()); ++i) {
        co_await NextFrame();
        if (currentTask != task) co_return;
        scrollView->AddActivity(activities[i], task->Type());
        AddPages(i, activities[i]->PageCount());
    }

    leftNav->SetInitialState(int(pages.size()));
    rightNav->SetInitialState(task, isGrownupLesson, int(pages.size()));
    UpdateNavigation();
    co_await NextFrame(); // lets all pages be laid out
    if (currentTask != task) co_return;
    LessonEvents::ActivitiesFinishedRendering();
    if (!HasPages()) co_return GoForward(); // a task without pages is complete at once
    LessonEvents::MovedToActivity(0);
    StartCurrentPage(OpeningSeconds);
}

void ActivitiesController::AddPages(int activityIndex, int count) {
    if (count < 1)
        Log::Warning("Activity at index {} has invalid page count {}. Skipping.", activityIndex, count);
    for (int page = 0; page < count; ++page)
        pages.push_back({.activityIndex = activityIndex, .localPageIndex = page});
}

void ActivitiesController::CloseActivities() {
    HideAll();
    RootElement->RemoveClass("activities--transparent"); // a tracing page may have left this on
    scrollView->ClearActivities();
    currentTask = nullptr;
    pages.clear();
    currentPage = 0;
    isTaskCompleted = false;
    shouldIgnoreButtonPresses = false;
    debounce.Cancel();
}

void ActivitiesController::SetBackground(const LessonTask& task) {
    for (const std::string& name : RootElement->Classes())
        if (name.starts_with("hue--")) RootElement->RemoveClass(name);
    RootElement->AddClass(task.GetHueClass());
    RootElement->SetClass("activities--book", task.Type() == TaskType::Book);
}

// --- Navigation ---

void ActivitiesController::OnNextButtonPressed() {
    if (shouldIgnoreButtonPresses || !HasPages()) return;
    if (CurrentRecord().HandlesOwnPagination())
        CurrentView()->HandleNextButtonPressed();
    else
        GoForward();
}

void ActivitiesController::GoForward() {
    if (!currentTask || isTaskCompleted) return;
    const bool isLastPage = currentPage + 1 >= int(pages.size()); // also true if the task has no pages
    if (isLastPage) {
        isTaskCompleted = true;
        LessonEvents::TaskCompleted(HasPages() ? pages[currentPage].activityIndex : 0);
        return;
    }
    GoToPage(currentPage + 1);
    StartCurrentPage(PageTurnSeconds);
}

// If the page throws an error, it's only logged, and the lesson continues.
void ActivitiesController::StartCurrentPage(double transitionSeconds) {
    Guarded([&] { CurrentView()->TriggerEvents(transitionSeconds); });
}

void ActivitiesController::OnPreviousButtonPressed() {
    if (shouldIgnoreButtonPresses || currentPage < 1) return;
    if (CurrentRecord().HandlesOwnPagination()) {
        const int pageBefore = currentPage;
        CurrentView()->HandlePreviousButtonPressed(); // can change currentPage
        const bool hasTurnedPage = currentPage != pageBefore;
        if (hasTurnedPage) return;
        // On its later pages, the activity turns back by itself, but perhaps only after an animation.
        const bool isOnFirstPage = pages[currentPage].localPageIndex == 0;
        if (!isOnFirstPage) return;
    }
    GoToPage(currentPage - 1);
}

void ActivitiesController::GoToPage(int page) {
    const int activityIndex = pages[page].activityIndex;
    const bool isOtherActivity = activityIndex != pages[currentPage].activityIndex;
    currentPage = page;
    if (isOtherActivity) {
        // Activities that turn their own pages always enable Next. Without a pause, a second tap on it would
        // skip their first page.
        if (CurrentRecord().HandlesOwnPagination()) StartNavigationDebounce();
        scrollView->GoTo(activityIndex);
        LessonEvents::MovedToActivity(activityIndex);
    }
    UpdateNavigation();
    LessonEvents::PageNavigated();
}

void ActivitiesController::OnMultiPageActivityChangedPage(int localPageIndex) {
    if (!HasPages()) return;
    const int activityIndex = pages[currentPage].activityIndex;
    for (int i = 0; i < int(pages.size()); ++i)
        if (pages[i].activityIndex == activityIndex && pages[i].localPageIndex == localPageIndex)
            return GoToPage(i);
}

void ActivitiesController::OnMultiPageActivityReachedLastPage() {
    if (!HasPages()) return;
    // Usually, this already is the activity's last page. But an activity that couldn't be built raises the
    // event on its first page, and the loop then skips all others.
    const int activityIndex = pages[currentPage].activityIndex;
    while (currentPage + 1 < int(pages.size()) && pages[currentPage + 1].activityIndex == activityIndex)
        ++currentPage;
    GoForward();
}

void ActivitiesController::StartNavigationDebounce() {
    LessonEvents::AnimationDebounce(true);
    debounce.Cancel();
    debounce =
        RootElement->Schedule(*this, [] { LessonEvents::AnimationDebounce(false); }, DebounceDurationMs);
}

void ActivitiesController::UpdateNavigation() {
    if (!HasPages()) return;
    leftNav->UpdateState(currentPage);
    rightNav->UpdateState(currentPage, CanGoForward());
}

bool ActivitiesController::CanGoForward() const {
    if (currentTask->isCompleted || CurrentRecord().HandlesOwnPagination()) return true;
    return CurrentView()->IsComplete();
}

const ActivityData& ActivitiesController::CurrentRecord() const {
    return *currentTask->taskData->activities[pages[currentPage].activityIndex];
}

Ref<ActivityView> ActivitiesController::CurrentView() const {
    if (!HasPages()) return {};
    return scrollView->GetActivityViewAtIndex(pages[currentPage].activityIndex);
}

// ActivitiesController: shows the open task's pages one at a time and handles moving between them. The task
// is complete after the last one.
#pragma once

#include "app/lessons/ActivityLeftNavView.h"
#include "app/lessons/ActivityRightNavView.h"
#include "app/lessons/ActivityScrollView.h"
#include "app/qvui/UIController.h"

class ActivitiesController : public UIController {
public:
    using UIController::UIController;

    void SetData(Ref<LessonUserData> userData, bool isOnboarding) {
        scrollView->SetData(std::move(userData), isOnboarding);
    }
    // Builds one page per frame, and raises LessonEvents::ActivitiesFinishedRendering once they're all ready.
    Task<> RenderActivities(Held<LessonTask> task, bool isGrownupLesson);
    void CloseActivities(); // also destroys them
    void HideAll() { container->Hide(); }
    void ShowAll() { container->Show(); }
    Ref<ActivityView> GetActivityViewAtIndex(size_t index) const {
        return scrollView->GetActivityViewAtIndex(index);
    }

private:
    struct Page { // a page of an activity, which may have several
        int activityIndex, localPageIndex;
    };
    // How long Next and Previous do nothing after the child comes to an activity that turns its own pages.
    static constexpr double DebounceDurationMs = 600;
    // How long the transition to a page takes, for the first page of a task and for all others.
    static constexpr double OpeningSeconds = 0.65, PageTurnSeconds = 0.5;

    void InstantiateViews() override;
    void RegisterEvents();
    void SetBackground(const LessonTask& task);
    void AddPages(int activityIndex, int count);
    void ShowBars(bool visible);

    void OnNextButtonPressed();
    void OnPreviousButtonPressed();
    void GoForward();
    void GoToPage(int page);
    void StartCurrentPage(double transitionSeconds);
    void OnMultiPageActivityChangedPage(int localPageIndex);
    void OnMultiPageActivityReachedLastPage();
    void StartNavigationDebounce();
    void UpdateNavigation(); // call this after the page or its state changes

    bool CanGoForward() const;
    bool HasPages() const { return !pages.empty(); }
    const ActivityData& CurrentRecord() const;
    Ref<ActivityView> CurrentView() const;

    Held<UIView> container;
    Held<ActivityScrollView> scrollView;
    Held<ActivityLeftNavView> leftNav;
    Held<ActivityRightNavView> rightNav;

    Held<LessonTask> currentTask;
    std::vector<Page> pages;
    int currentPage = 0;
    bool shouldIgnoreButtonPresses = false;
    bool isTaskCompleted = false; // whether TaskCompleted has been raised
    ScheduledStep debounce;
};

// ActivitiesController: shows the pages of the open task, one at a time, and leads through them. Beyond the
// last one the task is complete.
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
    // Builds a page in each frame, and says with LessonEvents::ActivitiesFinishedRendering that all are
    // there.
    Task<> RenderActivities(Held<LessonTask> task, bool isGrownupLesson);
    void CloseActivities(); // hides them for good
    void HideAll() { container->Hide(); }
    void ShowAll() { container->Show(); }
    Ref<ActivityView> GetActivityViewAtIndex(size_t index) const {
        return scrollView->GetActivityViewAtIndex(index);
    }

private:
    struct Page { // of an activity, which may have several
        int activityIndex, localPageIndex;
    };
    // So long has an activity that turns its own pages to set itself up.
    static constexpr double DebounceDurationMs = 600;
    static constexpr double OpeningSeconds = 0.65, PageTurnSeconds = 0.5;

    void InstantiateViews() override;
    void RegisterEvents();
    void SetBackground(const LessonTask& task);
    void ShowBars(bool visible);

    void OnNextButtonPressed();
    void OnPreviousButtonPressed();
    void GoForward();
    void GoToPage(int page);
    void OnMultiPageActivityChangedPage(int localPageIndex);
    void OnMultiPageActivityReachedLastPage();
    void StartNavigationDebounce();
    void UpdateNavigation(); // after the page or what is known about it has changed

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
    bool isTaskCompleted = false; // and has been reported
    ScheduledStep debounce;
};

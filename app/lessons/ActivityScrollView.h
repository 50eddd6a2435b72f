// ActivityScrollView: the open task's pages, stacked vertically, with one of them in view.
#pragma once

#include "app/lessons/ActivityView.h"

class ActivityScrollView : public UIView {
public:
    using UIView::UIView;

    void SetData(Ref<LessonUserData> lessonUserData, bool isOnboardingLesson);

    void ClearActivities();
    // Adds a page with its bars, or an empty page if that fails.
    void AddActivity(const std::shared_ptr<ActivityData>& record, TaskType taskType);

    void GoTo(size_t index);
    void JumpTo(size_t index); // without a transition
    Ref<ActivityView> GetActivityViewAtIndex(size_t index) const;

protected:
    void RegisterButtonCallbacks() override;

private:
    Held<ActivityView> Build(const Ref<Element>& page, const std::shared_ptr<ActivityData>& record);

    std::vector<Held<ActivityView>> activityViews;
    size_t indexInView = 0;
    Ref<LessonUserData> userData;
    bool isOnboarding = false;
};

#include "app/lessons/ActivityScrollView.h"

#include "app/lessons/ActivityViews.h"
#include "app/media/GrownupInstructionsView.h"
#include "app/media/LessonUserData.h"
#include "app/qvui/ElementExtensions.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/LayoutTemplate.h"

// Pages are stacked vertically, with gaps that keep the next one out of sight.
static float TopInPercent(size_t index) { return 115 * float(index); }

// A finger can still touch a page as it leaves. Anything it opened there would cover the next page.
void ActivityScrollView::RegisterButtonCallbacks() {
    const auto stopOutsidePageInView = [this](UiEvent& event) {
        if (!event.target->IsInside(TopElement->Child(indexInView))) event.Stop();
    };
    TopElement->On<PointerDown>(*this, stopOutsidePageInView, Phase::Down);
    TopElement->On<Click>(*this, stopOutsidePageInView, Phase::Down);
}

void ActivityScrollView::SetData(Ref<LessonUserData> lessonUserData, bool isOnboardingLesson) {
    userData = std::move(lessonUserData);
    isOnboarding = isOnboardingLesson;
}

void ActivityScrollView::ClearActivities() {
    activityViews.clear();
    TopElement->Clear();
    JumpTo(0);
}

void ActivityScrollView::AddActivity(const std::shared_ptr<ActivityData>& record, TaskType taskType) {
    record->UserData = userData;
    record->taskType = taskType;
    Ref<Element> page = TopElement->Add<Element>();
    page->AddClass("activity");
    page->Style().top = Length::Percent(TopInPercent(activityViews.size()));
    Held<ActivityView> view;
    Guarded([&] { view = Build(page, record); });
    if (!view) view = Make<ActivityView>(page); // an empty page counts as complete, so nobody gets stuck
    activityViews.push_back(view);
}

Held<ActivityView> ActivityScrollView::Build(const Ref<Element>& page,
                                             const std::shared_ptr<ActivityData>& record) {
    // The frame has a bar above and below the activity.
    auto frame = Resources::Load<LayoutTemplate>("Layouts/Components/GrownupInstructions")->Instantiate();
    frame->AddClass("activity__bars");
    page->Add(frame);
    auto instructions = Make<GrownupInstructionsView>(frame);
    instructions->SetData(record->grownupInstructionsData, *userData);
    if (isOnboarding) instructions->HideTextboxBackground();

    Held<ActivityView> view = ActivityViews::New(*record);
    frame->Q("GrownupInstructionsContent")->Add(view->Top());
    view->SetActivityData(record, instructions);
    return view;
}

void ActivityScrollView::GoTo(size_t index) {
    indexInView = index;
    TopElement->Style().translate = Translation(0, Length::Percent(-TopInPercent(index)));
}

void ActivityScrollView::JumpTo(size_t index) {
    ElementExtensions::DisableTransitionForOneFrame(TopElement);
    GoTo(index);
}

Ref<ActivityView> ActivityScrollView::GetActivityViewAtIndex(size_t index) const {
    if (index < activityViews.size()) return activityViews[index];
    return {};
}

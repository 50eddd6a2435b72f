#include "app/lessons/ActivityScrollView.h"

#include "app/lessons/ActivityViews.h"
#include "app/media/GrownupInstructionsView.h"
#include "app/media/LessonUserData.h"
#include "app/qvui/ElementExtensions.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/LayoutTemplate.h"

// Pages are stacked vertically, with gaps that keep the next one out of sight.
static Length DistanceTo(size_t index) { return Length::Percent(115 * float(index)); }

// A finger can still touch a page as it leaves. Anything it opened there would cover the next page.
void ActivityScrollView::RegisterButtonCallbacks() {
    const auto stopElsewhere = [this](UiEvent& event) {
        if (!event.target->IsInside(TopElement->Child(indexInView))) event.Stop();
    };
    TopElement->On<PointerDown>(*this, stopElsewhere, Phase::Down);
    TopElement->On<Click>(*this, stopElsewhere, Phase::Down);
}

void ActivityScrollView::SetData(Ref<LessonUserData> lessonUserData, bool isOnboardingLesson) {
    userData = std::move(lessonUserData);
    isOnboarding = isOnboardingLesson;
}

void ActivityScrollView::ClearActivities() {
    activityViews.clear();
    TopElement->Clear();
    GoTo(0, true);
}

void ActivityScrollView::AddActivity(const std::shared_ptr<ActivityData>& record, TaskType taskType) {
    record->UserData = userData;
    record->taskType = taskType;
    Ref<Element> page = TopElement->Add<Element>();
    page->AddClass("activity");
    page->Style().top = DistanceTo(activityViews.size());
    Held<ActivityView> view;
    Guarded([&] { view = Build(page, record); });
    activityViews.push_back(view ? view : Make<ActivityView>(page));
}

Held<ActivityView> ActivityScrollView::Build(const Ref<Element>& page,
                                             const std::shared_ptr<ActivityData>& record) {
    auto shell = Resources::Load<LayoutTemplate>("Layouts/Components/GrownupInstructions")->Instantiate();
    shell->AddClass("activity__bars");
    page->Add(shell);
    auto instructions = Make<GrownupInstructionsView>(shell);
    instructions->SetData(record->grownupInstructionsData, *userData);
    if (isOnboarding) instructions->HideTextboxBackground();

    Held<ActivityView> view = ActivityViews::New(*record);
    shell->Q("GrownupInstructionsContent")->Add(view->Top());
    view->SetActivityData(record, instructions);
    return view;
}

void ActivityScrollView::GoTo(size_t index, bool atOnce) {
    indexInView = index;
    if (atOnce) ElementExtensions::DisableTransitionForOneFrame(TopElement);
    TopElement->Style().translate = Translation(0, Length::Percent(-DistanceTo(index).value));
}

Ref<ActivityView> ActivityScrollView::GetActivityViewAtIndex(size_t index) const {
    if (index < activityViews.size()) return activityViews[index];
    return {};
}

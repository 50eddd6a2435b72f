#include "app/lessons/TaskListingController.h"

#include "app/qvui/events/LessonEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"

void TaskListingController::InstantiateViews() {
    container = Make<UIView>(RootElement);
    listing = Make<TaskListingView>(RootElement);
    RootElement->Q<Button>("BackButton")->Clicked.Add(*this, [] { LessonEvents::LessonExitButtonPressed(); });
    RootElement->Q<Button>("InfoButton")->Clicked.Add(*this, [] { LessonEvents::ShowTaskInfo(); });
    // The cards start below the header, which is taller if the description is long.
    RootElement->Q("FloatingHeader")->On<GeometryChanged>(*this, [this](GeometryChanged& event) {
        RootElement->Q({}, "task-listing__room")->Style().height = event.box.height;
    });
}

void TaskListingController::SetLesson(const std::string& name, const std::string& description,
                                      bool isForGrownups, bool isComplete) {
    const std::string lessonTitle = isComplete ? name + " Complete!" : name;
    RootElement->Q<Label>("LessonTitle")->SetText(isForGrownups ? "Grownup Guides" : lessonTitle);
    RootElement->Q<Label>("LessonDescription")->SetText(description);
    RootElement->Q("InfoButton")->SetDisplayed(!isForGrownups);
    RootElement->Q("FloatingHeader")
        ->SetClass("task-listing__header--complete", isComplete && !isForGrownups);
}

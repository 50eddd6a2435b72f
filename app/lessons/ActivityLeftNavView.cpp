#include "app/lessons/ActivityLeftNavView.h"

#include "app/qvui/events/LessonEvents.h"
#include "engine/ui/Button.h"

void ActivityLeftNavView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("CloseActivity")->Clicked.Add(*this, [this] {
        LessonEvents::ActivityBackButtonPressed(currentPage);
    });
}

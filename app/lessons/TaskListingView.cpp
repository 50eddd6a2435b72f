#include "app/lessons/TaskListingView.h"

#include "app/qvui/DeviceOrientationUtility.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ScrollView.h"

void TaskListingView::RegisterButtonCallbacks() {
    DeviceOrientationUtility::OnOrientationChange.Add(*this, [this] {
        if (!scrollView) return;
        ChooseLayout();
        ScrollToIndexWhenReady(shownIndex);
    });
    // The size of a notch in points isn't known until the page has been laid out.
    TopElement->On<GeometryChanged>(*this, [this](GeometryChanged&) { KeepClearOfNotches(); });
}

void TaskListingView::SetData(const LessonTasks& tasks, bool isPreviewMode, int taskIndexJustCompleted) {
    static constexpr size_t MaxLargeCards = 6; // with more of them, tablets show smaller ones
    isGrownupGuide = !tasks.empty() && tasks.front()->taskData->IsGrownupGuideTask();
    TopElement->SetClass("task-listing--long", tasks.size() > MaxLargeCards && !isGrownupGuide);
    if (!scrollView) ChooseLayout();
    Ref<Element> row = scrollView->Q("ScrollViewInner");
    while (taskCards.size() < tasks.size()) {
        taskCards.push_back(TaskCardView::Instantiate());
        row->Add(taskCards.back()->Top());
    }
    for (int i = 0; i < int(tasks.size()); ++i)
        taskCards[i]->SetTaskData(tasks[i], {.lessonZeroNumber = i + 1,
                                             .isPreviewMode = isPreviewMode,
                                             .justCompleted = i == taskIndexJustCompleted,
                                             .isGrownupGuide = isGrownupGuide});
}

void TaskListingView::ChooseLayout() {
    const bool isHorizontal = DeviceOrientationUtility::IsPhone() || isGrownupGuide;
    for (const char* name : {"ScrollViewHorizontal", "ScrollViewVertical"}) {
        auto view = TopElement->Q<ScrollView>(name);
        const bool isChosen = view->IsHorizontal() == isHorizontal;
        view->SetDisplayed(isChosen);
        if (isChosen) scrollView = view;
    }
    for (auto& card : taskCards) scrollView->Q("ScrollViewInner")->Add(card->Top());
}

// Cards can scroll under a notch, but the row never starts or ends there, however the device is held.
void TaskListingView::KeepClearOfNotches() {
    const auto edges = TopElement->GetPanel()->SafeAreaInsets();
    const float margin = std::max(edges.left, edges.right);
    for (auto& row : TopElement->QAll("ScrollViewInner")) {
        row->Style().marginLeft = margin;
        row->Style().marginRight = margin;
    }
}

void TaskListingView::ScrollToIndexWhenReady(int index) {
    shownIndex = index;
    scrolling.Cancel();
    if (index < 0 || index >= int(taskCards.size())) return;
    scrolling = TopElement->ScheduleEvery(*this, 0, [this, index] {
        // While the list is hidden, its cards are where they were before the device was rotated.
        if (!TopElement->IsDisplayed()) return;
        scrolling.Cancel();
        ScrollToIndex(index);
    });
}

// A horizontal list stays at its start for the first two cards if they fit. A vertical one only scrolls if
// the card isn't fully in view.
void TaskListingView::ScrollToIndex(int index) {
    static constexpr float SpaceAboveRow = 120; // leaves part of the previous row visible
    const Ref<Element> cardElement = taskCards[index]->Top();
    Rect card = cardElement->Box();
    card.x += cardElement->Parent()->Box().x; // a row starts next to the notch
    const Vector2 viewport = scrollView->Viewport()->Box().Size();
    if (scrollView->IsHorizontal()) {
        const bool staysAtStart = index < 2 && card.Right() <= viewport.x;
        scrollView->SetOffset({staysAtStart ? 0 : card.Center().x - viewport.x / 2, 0});
        return;
    }
    const float top = card.y - scrollView->Offset().y;
    const bool isFullyInView = top >= 0 && top + card.height <= viewport.y;
    if (!isFullyInView) scrollView->SetOffset({0, card.y - SpaceAboveRow});
}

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
    // The first call adds the cards. Later ones update them, since a lesson's tasks stay the same.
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

// Cards can scroll under a notch, but no matter how the device is held, the row never starts or ends there.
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

void TaskListingView::ScrollToIndex(int index) {
    const Ref<Element> cardElement = taskCards[index]->Top();
    Rect card = cardElement->Box();
    card.x += cardElement->Parent()->Box().x; // Box is relative to the row, which starts next to the notch
    if (scrollView->IsHorizontal())
        ScrollHorizontallyTo(card, index);
    else
        ScrollVerticallyTo(card);
}

// Centers the card, unless it's one of the first two and fully in view at the start of the list. Centering
// the second card could cut off the first one.
void TaskListingView::ScrollHorizontallyTo(Rect card, int index) {
    const float visibleWidth = scrollView->Viewport()->Box().width;
    const bool staysAtStart = index < 2 && card.Right() <= visibleWidth;
    scrollView->SetOffset({staysAtStart ? 0 : card.Center().x - visibleWidth / 2, 0});
}

// Only scrolls if the card isn't fully in view.
void TaskListingView::ScrollVerticallyTo(Rect card) {
    static constexpr float SpaceAboveRow = 120; // leaves part of the previous row visible
    const float visibleHeight = scrollView->Viewport()->Box().height;
    const float top = card.y - scrollView->Offset().y;
    const bool isFullyInView = top >= 0 && top + card.height <= visibleHeight;
    if (!isFullyInView) scrollView->SetOffset({0, card.y - SpaceAboveRow});
}

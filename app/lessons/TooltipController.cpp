#include "app/lessons/TooltipController.h"

#include "app/qvui/events/LessonEvents.h"

void TooltipController::InstantiateViews() {
    LessonEvents::ShowTooltip.Add(*this,
                                  [this](std::vector<TooltipData> tooltips, float delay, bool allAtOnce) {
                                      OnShowTooltip(tooltips, delay, allAtOnce);
                                  });
    LessonEvents::PageNavigated.Add(*this, [this] { ForceCloseTooltip(); });
}

void TooltipController::OnShowTooltip(const std::vector<TooltipData>& tooltips, float delay, bool allAtOnce) {
    if (!allAtOnce) return Show(tooltips, delay);
    for (const TooltipData& tooltip : tooltips) Show({tooltip}, delay);
}

void TooltipController::Show(std::vector<TooltipData> tooltips, float delay) {
    auto& view = lessonTooltipViews.emplace_back(LessonTooltipView::Instantiate());
    RootElement->Add(view->Top());
    view->ShowTooltips(std::move(tooltips), delay);
}

void TooltipController::ForceCloseTooltip() {
    for (auto& view : std::exchange(lessonTooltipViews, {})) {
        view->ForceCloseTooltip();
        view->Top()->RemoveFromParent();
    }
}

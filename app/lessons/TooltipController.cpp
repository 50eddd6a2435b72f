#include "app/lessons/TooltipController.h"

#include "app/base/PrefsUtil.h"
#include "app/lessons/ActivityView.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/base/Log.h"

void TooltipController::InstantiateViews() {
    LessonEvents::ShowTooltip.Add(*this, [this](const TooltipRequest& request) { OnShowTooltip(request); });
    LessonEvents::RequestTooltipForActivityView.Add(
        *this, [this](TooltipType type, Ref<ActivityView> view) { ShowTooltipIfNeeded(type, view); });
    LessonEvents::RecordTooltipSeen.Add(*this, [this](TooltipType type) { RecordTooltipSeen(type); });
    LessonEvents::PageNavigated.Add(*this, [this] { ForceCloseTooltip(); });
}

void TooltipController::SetTexts(const Asset<TooltipTextSO>& texts) {
    for (auto& pair : texts->tooltipPairs) {
        const auto [entry, isNew] = tooltipData.try_emplace(pair.type, pair.text);
        if (!isNew) Log::Error("Error - Duplicate tooltip type found: {}", EnumName(pair.type));
    }
}

void TooltipController::ShowTooltipIfNeeded(TooltipType type, const Ref<ActivityView>& view) {
    const auto found = tooltipData.find(type);
    if (found == tooltipData.end() || found->second.empty())
        return Log::Error("No tooltip data found for {}", EnumName(type));
    const std::vector<std::string>& texts = found->second;
    if (!PrefsUtil::HasLessonTaskTooltipBeenSeen(texts.front())) view->AddTooltips(type, texts);
}

void TooltipController::RecordTooltipSeen(TooltipType type) {
    for (const std::string& text : tooltipData[type]) PrefsUtil::RecordLessonTaskTooltipSeen(text);
}

void TooltipController::OnShowTooltip(const TooltipRequest& request) {
    if (!request.showsAllAtOnce) return Show(request.tooltips, request.delaySeconds);
    for (const TooltipData& tooltip : request.tooltips) Show({tooltip}, request.delaySeconds);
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

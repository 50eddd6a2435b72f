#include "app/lessons/ActivityView.h"

#include "app/media/GrownupInstructionsView.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/base/Log.h"
#include "engine/ui/InlineStyle.h"

void ActivityView::SetActivityData(Asset<ActivityData> record, Held<GrownupInstructionsView> instructions) {
    GrownupInstructions = std::move(instructions);
    if (!Accepts(*record)) return Log::Error("There is no view for {}", EnumName(record->Type()));
    Record = std::move(record);
    LessonEvents::AllTooltipsViewed.Add(*this, [this] { MarkTooltipsComplete(); });
    OnDataUpdated();
    if (Record->tooltipType != TooltipType::None)
        LessonEvents::RequestTooltipForActivityView(Record->tooltipType, this);
}

void ActivityView::TriggerEvents(double transitionSeconds) {
    if (!tooltips.empty()) {
        LessonEvents::ShowTooltip({.tooltips = std::exchange(tooltips, {}),
                                   .delaySeconds = float(transitionSeconds),
                                   .showsAllAtOnce = ShowTooltipsSimultaneously});
        areTooltipsShown = true;
    }
    const bool needsInput = Record && Record->requiresInputToComplete;
    // A complete page raises ActivityCompleted each time it opens, not only the first time.
    if (isComplete || !needsInput) MarkComplete();
}

// Activities that turn their own pages override these functions. The versions here only run if such an
// activity couldn't be built.
void ActivityView::HandleNextButtonPressed() { LessonEvents::MultiPageActivityReachedLastPage(); }
void ActivityView::HandlePreviousButtonPressed() { LessonEvents::MultiPageActivityChangedPage(0); }

void ActivityView::MarkComplete() {
    isComplete = true;
    LessonEvents::ActivityCompleted();
}

void ActivityView::MarkTooltipsComplete() {
    if (!areTooltipsShown) return; // the tooltips were another page's
    areTooltipsShown = false;
    LessonEvents::RecordTooltipSeen(Record->tooltipType);
}

int ActivityView::NewPlayerId() {
    static int lastPlayerId = 0;
    return ++lastPlayerId;
}

void ActivityView::SetNavigationBlocked(bool on) { LessonEvents::AnimationDebounce(on); }

void ActivityView::ScaleToFit(float minWidth, float height) {
    static constexpr float MinScale = 0.5f, MaxScale = 1.8f;
    static constexpr float BarMargin = 12; // between the page and the bars above and below
    GrownupInstructions->FillSpaceBelow(); // makes the page's parent as large as the space between the bars
    TopElement->AddClass("activity__stage");
    TopElement->Style().height = height;
    TopElement->Parent()->On<GeometryChanged>(*this, [this, minWidth, height](GeometryChanged& event) {
        const Vector2 available = event.box.Size();
        const float scaleToFill = std::min(available.x / minWidth, available.y / (height + 2 * BarMargin));
        const float scale = std::clamp(scaleToFill, MinScale, MaxScale);
        TopElement->Style().scale = scale;
        TopElement->Style().width = available.x / scale;
    });
}

Asset<Picture> ActivityView::LoadPicture(const std::string& path) {
    auto picture = Resources::Load<Picture>(path);
    if (!picture) throw MissingError("The page needs the picture " + path);
    return picture;
}

bool ActivityView::HasTexts(TooltipType type, const std::vector<std::string>& texts, size_t needed) {
    if (texts.size() >= needed) return true;
    Log::Error("Error with tooltip data for {}", EnumName(type));
    return false;
}

void ActivityView::AddTooltip(const std::string& text, Ref<Element> target, TooltipCorner corner) {
    tooltips.push_back({.TooltipText = text, .Target = std::move(target), .Corner = corner});
}

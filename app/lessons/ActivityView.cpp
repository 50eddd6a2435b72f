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
    if (isComplete || !Record || !Record->requiresInputToComplete) MarkComplete();
}

void ActivityView::HandleNextButtonPressed() { LessonEvents::MultiPageActivityReachedLastPage(); }
void ActivityView::HandlePreviousButtonPressed() { LessonEvents::MultiPageActivityChangedPage(0); }

void ActivityView::MarkComplete() {
    isComplete = true;
    LessonEvents::ActivityCompleted();
}

void ActivityView::MarkTooltipsComplete() {
    if (std::exchange(areTooltipsShown, false)) LessonEvents::RecordTooltipSeen(Record->tooltipType);
}

int ActivityView::RequestPlayer(const Event<int>& request) {
    static int lastPlayer = 0;
    request(++lastPlayer);
    return lastPlayer;
}

void ActivityView::ScaleToFit(float minWidth, float height) {
    static constexpr float Smallest = 0.5f, Largest = 1.8f;
    static constexpr float Distance = 12; // from the bars above and below
    GrownupInstructions->FillRoomBelow();
    TopElement->AddClass("activity__stage");
    TopElement->Style().height = height;
    TopElement->Parent()->On<GeometryChanged>(*this, [this, minWidth, height](GeometryChanged& event) {
        const Vector2 room = event.box.Size();
        const float fits = std::min(room.x / minWidth, room.y / (height + 2 * Distance));
        const float scale = std::clamp(fits, Smallest, Largest);
        TopElement->Style().scale = scale;
        TopElement->Style().width = room.x / scale;
    });
}

Asset<Picture> ActivityView::LoadPicture(const std::string& path) {
    auto picture = Resources::Load<Picture>(path);
    if (!picture) throw MissingError("The page needs the picture " + path);
    return picture;
}

bool ActivityView::HasTexts(TooltipType type, const std::vector<std::string>& texts, size_t needed) {
    if (texts.size() < needed) Log::Error("Error with tooltip data for {}", EnumName(type));
    return texts.size() >= needed;
}

void ActivityView::AddTooltip(const std::string& text, Ref<Element> target, TooltipCorner corner) {
    tooltips.push_back({.TooltipText = text, .Target = std::move(target), .Corner = corner});
}

#include "app/activities/ActivityComprehensionDragAndDropView.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/lessons/ActivityViews.h"
#include "engine/ui/InlineStyle.h"

#include <numeric>

ACTIVITY_VIEW(ActivityComprehensionDragAndDropView, ComprehensionSorting)

// In page points.
static constexpr float ColumnWidth = 106, HomeY = 140, Height = 240;
static constexpr float CheckMarkMargin = 16; // each picture's check mark sticks out to the right
static constexpr size_t MaxLargePictures = 4;

static constexpr double CorrectBordersMs = 700, IncorrectAudioMs = 300, IncorrectReturnMs = 1300;

void ActivityComprehensionDragAndDropView::SetVisualElements() {
    slotParent = TopElement->Q("Slots");
    itemParent = TopElement->Q("DragAndDropContainer");
    handler = Make<DragAndDropActivityHandler>(TopElement);
}

void ActivityComprehensionDragAndDropView::OnDataUpdated() {
    const std::vector<std::string>& sprites = Data().spritesInCorrectOrder;
    const int count = int(sprites.size());
    if (!count) throw std::invalid_argument("There are no pictures to put into order");

    ScaleToFit(ColumnWidth * float(count) + CheckMarkMargin, Height);
    itemParent->SetClass("drag-and-drop--xl", sprites.size() <= MaxLargePictures);
    shuffledIndexes.resize(sprites.size());
    std::iota(shuffledIndexes.begin(), shuffledIndexes.end(), 0);
    CollectionExtensions::ShuffleGuaranteeChanges(shuffledIndexes);

    AddSlots(count);
    AddItemOrigins(count);
    AddItems(sprites);
    itemParent->On<GeometryChanged>(*this, [this](GeometryChanged&) { OnGeometryChanged(); });
}

void ActivityComprehensionDragAndDropView::AddSlots(int count) {
    for (int i = 0; i < count; ++i) {
        auto& slot = slots.emplace_back(DragAndDropSlot::Instantiate(i));
        slot->Filled.Add(*this, [this] { CheckAnswers(); });
        slotParent->Add(slot->Top());
    }
}

void ActivityComprehensionDragAndDropView::AddItemOrigins(int count) {
    for (int i = 0; i < count; ++i) {
        auto& origin = itemOrigins.emplace_back(itemParent->Add<Element>());
        origin->AddClass("drag-and-drop__item");
        origin->AddClass("drag-and-drop__item--origin");
    }
}

void ActivityComprehensionDragAndDropView::AddItems(const std::vector<std::string>& sprites) {
    for (size_t i = 0; i < sprites.size(); ++i) {
        auto& item = items.emplace_back(DragAndDropItem::Instantiate(slots, /*correctSlotIndex*/ int(i)));
        item->SetImage(LoadPicture(sprites[i]));
        itemParent->Add(item->Top());
    }
}

void ActivityComprehensionDragAndDropView::OnGeometryChanged() {
    // If the device is rotated, all pictures return to the start.
    for (auto& slot : slots) slot->DetachItem();
    const float rowWidth = ColumnWidth * float(items.size() - 1) + itemOrigins.front()->Box().width;
    const float rowX = (itemParent->Box().width - rowWidth) / 2;
    for (size_t i = 0; i < items.size(); ++i) {
        const Vector2 home{rowX + ColumnWidth * float(shuffledIndexes[i]), HomeY};
        items[i]->SetStartPosition(home);
        itemOrigins[i]->Style().translate = home;
    }
}

void ActivityComprehensionDragAndDropView::CheckAnswers() {
    const bool areAllFilled = std::ranges::all_of(slots, [](auto& slot) { return slot->HasItem(); });
    if (!areAllFilled) return;
    const bool areAllCorrect = std::ranges::all_of(slots, [](auto& slot) { return slot->IsCorrect(); });
    for (auto& slot : slots) slot->MarkItemCorrectness(/*disableInteraction*/ false);
    if (!areAllCorrect) {
        handler->ScheduleIncorrectAudio(IncorrectAudioMs);
        handler->ScheduleResetBadItems([this] { ResetBadItems(); }, IncorrectReturnMs);
        return;
    }
    handler->PlayCorrectAudioClip();
    MarkComplete();
    resetBorders.Cancel();
    resetBorders =
        TopElement->Schedule(*this, [this] { handler->ResetItemBorders(items); }, CorrectBordersMs);
}

void ActivityComprehensionDragAndDropView::ResetBadItems() {
    for (auto& slot : slots)
        if (!slot->IsCorrect()) slot->DetachItem();
    handler->ResetItemBorders(items);
}

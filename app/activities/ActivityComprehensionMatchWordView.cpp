#include "app/activities/ActivityComprehensionMatchWordView.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/lessons/ActivityViews.h"

ACTIVITY_VIEW(ActivityComprehensionMatchWordView, ComprehensionMatchWord)

using View = ActivityComprehensionMatchWordView;

const std::vector<View::MatchWordItemConfig> View::ItemConfig2{
    {.Y = 104}, {.Y = 70, .IsRightSide = true, .IsSecondaryRotation = true}};
const std::vector<View::MatchWordItemConfig> View::ItemConfig3{
    {.Y = 64}, {.Y = 70, .IsRightSide = true, .IsSecondaryRotation = true}, {.Y = 165, .IsRightSide = true}};
const std::vector<View::MatchWordItemConfig> View::ItemConfig4{
    {.Y = 64},
    {.Y = 70, .IsRightSide = true, .IsSecondaryRotation = true},
    {.Y = 151, .IsSecondaryRotation = true},
    {.Y = 165, .IsRightSide = true}};

// In page points.
static constexpr float MinWidth = 540, Height = 226;
// Between the picture and the cards. If it were wider, the cards would cover the Previous button.
static constexpr float Gap = 18;

static constexpr double ThinkingMs = 600, IncorrectAudioMs = 200, IncorrectReturnMs = 1300;

void View::SetVisualElements() {
    slotParent = TopElement->Q("Slots");
    itemParent = TopElement->Q("DragAndDropContainer");
    handler = Make<DragAndDropActivityHandler>(TopElement);
}

void View::OnDataUpdated() {
    std::vector<std::string> words = Data().words;
    if (words.size() < 2 || words.size() > 4)
        throw std::invalid_argument("ActivityComprehensionMatchWordView supports only 2-4 words.");

    ScaleToFit(MinWidth, Height);
    slot = MatchWordSlot::Instantiate();
    slot->SetImage(LoadPicture(Data().sprite));
    slot->Top()->SetName("Main Slot");
    slot->Filled.Add(*this, [this] { CheckAnswer().Forget(); });
    slot->Emptied.Add(*this, [this] { CancelCheck(); });
    slotParent->Add(slot->Top());

    const std::string& answer = Data().words.front(); // the author writes the matching word first
    CollectionExtensions::ShuffleGuaranteeChanges(words);
    for (size_t i = 0; i < words.size(); ++i) {
        const bool isCorrect = words[i] == answer;
        auto& item = items.emplace_back(MatchWordItem::Instantiate(slot));
        item->SetData(words[i], isCorrect, ItemConfigs()[i].IsSecondaryRotation);
        itemParent->Add(item->Top());
    }
    slotParent->On<GeometryChanged>(*this, [this](GeometryChanged&) { OnGeometryChanged(); });
}

const std::vector<View::MatchWordItemConfig>& View::ItemConfigs() const {
    switch (Data().words.size()) {
    case 2:
        return ItemConfig2;
    case 3:
        return ItemConfig3;
    default:
        return ItemConfig4;
    }
}

void View::OnGeometryChanged() {
    slot->DetachItem(); // if the device is rotated, the child starts over
    const Rect slotBox = slot->Top()->Box();
    for (size_t i = 0; i < items.size(); ++i) {
        const MatchWordItemConfig& config = ItemConfigs()[i];
        const float leftX = slotBox.x - items[i]->Top()->Box().width - Gap;
        const float rightX = slotBox.x + slotBox.width + Gap;
        items[i]->SetStartPosition({config.IsRightSide ? rightX : leftX, config.Y});
    }
}

Task<> View::CheckAnswer() {
    const int turn = NextTurn();
    auto card = slot->CurrentMatchWordItem();
    for (auto& item : items) {
        if (item.Get() != card.Get()) item->MarkDisabled();
        item->SetInteractable(false);
    }
    if (!co_await Pause(turn, ThinkingMs)) co_return;
    slot->MarkItemCorrectness(/*disableInteraction*/ true);
    if (!slot->IsCorrect()) co_return co_await ReturnIncorrectItem(turn);
    handler->PlayCorrectAudioClip();
    MarkComplete();
}

Task<> View::ReturnIncorrectItem(int turn) {
    handler->ScheduleIncorrectAudio(IncorrectAudioMs);
    if (co_await Pause(turn, IncorrectReturnMs)) slot->DetachItem();
}

void View::CancelCheck() {
    NextTurn();
    slot->SetSlotVisible(true);
    ResetAllItems();
}

void View::ResetAllItems() {
    for (auto& item : items) {
        item->MarkEnabled();
        item->SetInteractable(true);
    }
    handler->ResetItemBorders(items);
}

#include "app/activities/ActivitySpellingView.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/lessons/ActivityViews.h"
#include "app/media/GraphemeView.h"
#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/ui/InlineStyle.h"

ACTIVITY_VIEW(ActivitySpellingView, Spelling)

// In page points.
static constexpr float TileWidth = 64, ColumnWidth = 80, SoundButtonWidth = 96;
static constexpr float Height = 200; // enough for the small layout; the full one is a little taller
static constexpr float HomeY = 164, SmallHomeY = 134; // where the tiles start
static constexpr float LetterWidthOnSharedTile = 18;
// If the row of slots is narrower than this, it's drawn small.
static constexpr float WidthPerSlot = 112, AdditionalWidth = 184;

static constexpr double SettleMs = 700, IconFrameMs = 100, HopSeconds = 0.1;

void ActivitySpellingView::SetVisualElements() {
    slotParent = TopElement->Q("Slots");
    itemParent = TopElement->Q("DragAndDropContainer");
    soundButton = TopElement->Q<Button>("SoundButton");
    clouds = TopElement->Q<ParticleElement>("Clouds");
}

void ActivitySpellingView::RegisterButtonCallbacks() {
    soundButton->Clicked.Add(*this, [this] { PlayWordSound(); });
    itemParent->On<GeometryChanged>(*this, [this](GeometryChanged&) { OnGeometryChanged(); });
    LessonEvents::PageNavigated.Add(*this, [this] { NextTurn(); }); // ends the intro
}

// --- Building the page ---

void ActivitySpellingView::OnDataUpdated() {
    if (Data().targetWordGraphemes.empty() || Data().distractorGraphemes.empty())
        throw std::invalid_argument(
            "Invalid activity data. Must have target word graphemes and distractor graphemes.");

    const std::vector<Graphemes> sounds = SplitIntoSounds(Data().targetWordGraphemes);
    MakeTiles(sounds);
    ShuffleTiles();

    const float slotsWidth = SoundButtonWidth + ColumnWidth * float(sounds.size());
    const float tilesWidth = ColumnWidth * float(tiles.size());
    ScaleToFit(std::max(slotsWidth, tilesWidth), Height);
    AddSlots(sounds.size());
    AddItemOrigins(tiles.size());
    for (auto& tile : tiles) AddItem(tile);
    for (auto& tile : silentETiles) AddItem(tile);
    for (auto& tile : silentETiles) PlaceSilentE(tile); // the child can't hear it, so the page fills it in
    OpenSlots();
}

void ActivitySpellingView::MakeTiles(const std::vector<Graphemes>& sounds) {
    for (int i = 0; i < int(sounds.size()); ++i) {
        const Tile tile{.graphemes = sounds[size_t(i)], .slotIndex = i};
        if (tile.IsSilentE())
            silentETiles.push_back(tile);
        else
            tiles.push_back(tile);
    }
    for (auto& distractor : Data().distractorGraphemes) tiles.push_back({.graphemes = {distractor}});
}

// Makes sure that the tiles don't already spell the word, unless all of its letters are alike.
void ActivitySpellingView::ShuffleTiles() {
    const std::vector<Graphemes> word = LettersInOrder();
    const bool areAllAlike = std::ranges::adjacent_find(word, std::not_equal_to()) == word.end();
    do {
        CollectionExtensions::ShuffleGuaranteeChanges(tiles);
    } while (!areAllAlike && LettersInOrder() == word);
}

// The letters on the tiles from left to right, without the distractors.
auto ActivitySpellingView::LettersInOrder() const -> std::vector<Graphemes> {
    std::vector<Graphemes> letters;
    for (const Tile& tile : tiles)
        if (!tile.IsDistractor()) letters.push_back(tile.graphemes);
    return letters;
}

// Letters that share a bar make one sound.
auto ActivitySpellingView::SplitIntoSounds(const Graphemes& word) -> std::vector<Graphemes> {
    std::vector<Graphemes> sounds;
    for (const GraphemeData& grapheme : word) {
        const bool sharesBar =
            !sounds.empty() && sounds.back().back().mergeBottomBarRight && grapheme.mergeBottomBarLeft;
        if (!sharesBar) sounds.emplace_back();
        sounds.back().push_back(grapheme);
    }
    return sounds;
}

void ActivitySpellingView::AddSlots(size_t count) {
    for (size_t i = 0; i < count; ++i) {
        auto& slot = slots.emplace_back(SpellingSlot::Instantiate(int(i)));
        slot->Filled.Add(*this, [this, slot = slot.Get()] { CheckAnswer(*slot); });
        slotParent->Add(slot->Top());
    }
}

void ActivitySpellingView::AddItemOrigins(size_t count) {
    for (size_t i = 0; i < count; ++i) {
        auto& origin = itemOrigins.emplace_back(itemParent->Add<Element>());
        origin->AddClass("drag-and-drop__item");
        origin->AddClass("drag-and-drop__item--origin");
    }
}

void ActivitySpellingView::AddItem(Tile& tile) {
    // The item only stores this grapheme. The letters on the tile are added below.
    const GraphemeData& firstGrapheme = tile.graphemes.front();
    tile.item = SpellingItem::Instantiate(slots, tile.slotIndex, firstGrapheme);
    const Ref<Element> top = tile.item->Top();
    const bool hasSeveralGraphemes = tile.graphemes.size() > 1;
    for (const GraphemeData& grapheme : tile.graphemes) {
        auto letter = GraphemeView::AddTo(top, grapheme.WithBottomStyle(GraphemeBottomStyle::None),
                                          GraphemeTextSize::Small);
        if (hasSeveralGraphemes) letter->Top()->Style().minWidth = LetterWidthOnSharedTile;
    }
    if (hasSeveralGraphemes) top->Style().flexDirection = FlexDirection::Row;
    itemParent->Add(top);
}

void ActivitySpellingView::PlaceSilentE(const Tile& tile) {
    slots[size_t(tile.slotIndex)]->AttachItemSilently(tile.item.Get());
    tile.item->SetInteractable(false);
    tile.item->MarkCorrectSilently();
    tile.item->Top()->AddClass("drag-and-drop__item--slotted");
}

void ActivitySpellingView::OnGeometryChanged() {
    if (slots.empty()) return;
    const bool isFirstLayout = !useSmallMode.has_value();
    if (isFirstLayout) {
        const float fullWidth = WidthPerSlot * float(slots.size()) + AdditionalWidth;
        useSmallMode = slotParent->Box().width < fullWidth;
        TopElement->Q({}, "spelling")->SetClass("spelling--sm", *useSmallMode);
    }
    const float gap = ColumnWidth - TileWidth;
    const float rowWidth = ColumnWidth * float(tiles.size()) - gap;
    Vector2 home{(itemParent->Box().width - rowWidth) / 2, *useSmallMode ? SmallHomeY : HomeY};
    for (size_t i = 0; i < tiles.size(); ++i) {
        itemOrigins[i]->Style().translate = home;
        tiles[i].item->SetStartPosition(home);
        home.x += ColumnWidth;
    }
    // A silent e stays in its slot, so it never uses its start position. But setting one moves it along with
    // the slot.
    for (auto& tile : silentETiles) tile.item->SetStartPosition(/*unused*/ {});
}

// --- Checking answers ---

void ActivitySpellingView::CheckAnswer(SpellingSlot& slot) {
    SwapWithTwin(slot);
    slot.MarkItemCorrectness(/*disableInteraction*/ false);
    OpenSlots();
    const bool areAllCorrect = std::ranges::all_of(slots, [](auto& each) { return each->IsCorrect(); });
    if (areAllCorrect) HandleSuccess();
}

// Tiles that look the same are interchangeable. If the slot was meant for the dropped tile's twin, the two
// swap their slots.
void ActivitySpellingView::SwapWithTwin(const SpellingSlot& slot) {
    auto dropped = std::ranges::find_if(
        tiles, [&](const Tile& tile) { return tile.item.Get() == slot.CurrentItem().Get(); });
    auto twin = std::ranges::find_if(tiles, [&](const Tile& tile) {
        return tile.item->CorrectSlotIndex == slot.SlotIndex && tile.graphemes == dropped->graphemes;
    });
    if (twin != tiles.end()) std::swap(twin->item->CorrectSlotIndex, dropped->item->CorrectSlotIndex);
}

// Opens the slots up to the first one that isn't right yet.
void ActivitySpellingView::OpenSlots() {
    bool isOpen = true;
    for (auto& slot : slots) {
        slot->SetEnabled(isOpen);
        isOpen = isOpen && slot->IsCorrect();
    }
}

void ActivitySpellingView::HandleSuccess() {
    if (IsComplete()) return;
    MarkComplete();
    TopElement->Schedule(*this, [this] { Celebrate(); }, SettleMs);
}

void ActivitySpellingView::Celebrate() {
    for (auto& tile : tiles) tile.item->RemoveCorrectnessBorders();
    for (auto& tile : silentETiles) tile.item->RemoveCorrectnessBorders();
    clouds->Play();
    for (auto& slot : slots) // the tiles hop one after another
        Tweens::After(HopSeconds * slot->SlotIndex, [item = slot->CurrentItem()] {
            item->Hop();
        }).SetOwner(*this);
}

// --- Saying the word ---

void ActivitySpellingView::TriggerEvents(double transitionSeconds) {
    ActivityView::TriggerEvents(transitionSeconds);
    PlayIntroAnimation(transitionSeconds).Forget();
}

// PlayWordSound starts a new turn. So a tap on the sound button ends the intro, since the child has then
// heard the word.
Task<> ActivitySpellingView::PlayIntroAnimation(double delaySeconds) {
    const int turn = NextTurn();
    if (!co_await Pause(turn, delaySeconds * 1000)) co_return;
    PlayWordSound();
    PulseSoundButton();
}

void ActivitySpellingView::PlayWordSound() {
    LessonEvents::PlayOneShot(Data().wordSoundFile);
    AnimateSoundButton().Forget();
}

Task<> ActivitySpellingView::AnimateSoundButton() {
    const int turn = NextTurn();
    for (const char* frame : {"frame-1", "frame-2", "frame-3", "frame-1", "frame-2", "frame-3"}) {
        soundButton->AddClass(frame);
        const bool isStillPlaying = co_await Pause(turn, IconFrameMs);
        soundButton->RemoveClass(frame);
        if (!isStillPlaying) co_return;
    }
}

void ActivitySpellingView::PulseSoundButton() {
    const auto swell = [this] { return UIElementTweenExtensions::Swell(soundButton, 1.05f, 0.2); };
    soundButtonPulse.Stop();
    soundButtonPulse = Sequence().Then(swell()).Then(swell()).SetOwner(*this).OnEnd(
        [button = soundButton] { button->Style().scale.Unset(); });
}

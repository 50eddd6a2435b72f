#include "app/games/word_building/WordBuildSlotManager.h"

#include "app/games/word_building/Ripple.h"
#include "app/games/word_building/WordBuildLetterTile.h"
#include "app/games/word_building/WordBuildSlotShadow.h"
#include "engine/base/Text.h"
#include "engine/motion/ObjectTweens.h"

#include <algorithm>

COMPONENT(WordBuildSlotManager)

void WordBuildSlotManager::Fields(Archive& archive) {
    EACH_FIELD(archive, environmentConfigs, slotContainer, shadowContainer, slotSpacing, snapDistance,
               slotShadowOffsetY, slotOffscreenYOffset);
}

void WordBuildSlotManager::SetEnvironment(WordBuildEnvironment newEnvironment) {
    environment = newEnvironment;
    environmentConfigs.Choose(newEnvironment, "slot manager");
}

void WordBuildSlotManager::SpawnSlots(const std::vector<SlotDefinition>& definitions) {
    Tweens::Stop(*slotContainer);
    slotContainer->localPosition.y = originalContainerY;
    for (size_t i = 0; i < definitions.size(); ++i) {
        const float x = slotSpacing * (float(i) - float(definitions.size() - 1) / 2);
        auto slot = environmentConfigs->slotTemplate->Instantiate(slotContainer);
        slot->localPosition = {x, 0};
        slots.push_back(slot->Get<WordBuildSlot>());
        slots.back()->Initialize(int(i), definitions[i], environment);
        if (!environmentConfigs->slotShadowTemplate) continue;
        auto shadow = environmentConfigs->slotShadowTemplate->Instantiate(shadowContainer);
        shadow->localPosition = {x, slotShadowOffsetY};
        shadow->Get<WordBuildSlotShadow>()->Initialize(slot);
    }
}

void WordBuildSlotManager::Cleanup() {
    slotContainer->DestroyChildren();
    shadowContainer->DestroyChildren();
    slots.clear();
}

// --- Finding a slot ---

Ref<WordBuildSlot> WordBuildSlotManager::FindNearest(Vector3 position, bool mayBeTaken) const {
    Ref<WordBuildSlot> nearest;
    float best = snapDistance;
    for (auto& slot : slots) {
        const float distance = (slot->AnchorPosition() - position).Length();
        if (distance >= best || !(slot->IsEmpty() || (mayBeTaken && !slot->IsAnchored()))) continue;
        nearest = slot;
        best = distance;
    }
    return nearest;
}

Ref<WordBuildSlot> WordBuildSlotManager::FindNearestEmptySlot(Vector3 position) const {
    return FindNearest(position, false);
}
Ref<WordBuildSlot> WordBuildSlotManager::FindNearestAvailableSlot(Vector3 position) const {
    return FindNearest(position, true);
}

Ref<WordBuildSlot> WordBuildSlotManager::FindSlotFor(Vector3 position) const {
    const auto empty = FindNearestEmptySlot(position);
    return empty ? empty : FindNearestAvailableSlot(position);
}

void WordBuildSlotManager::UpdateMonkeyProximity(Vector3 dragPosition) {
    const auto target = FindSlotFor(dragPosition);
    for (auto& slot : slots) {
        slot->Monkey()->SetAccepting(slot == target);
        slot->SetHighlight(slot == target);
    }
}

void WordBuildSlotManager::ResetSlotsAfterDrag() {
    for (auto& slot : slots) {
        slot->Monkey()->SetAccepting(false);
        slot->SetHighlight(false);
    }
}

// --- Spelling ---

bool WordBuildSlotManager::AllSlotsFilled() const { return WouldFillAllSlots(nullptr); }

bool WordBuildSlotManager::WouldFillAllSlots(const Ref<WordBuildSlot>& targetSlot) const {
    return std::ranges::all_of(slots, [&](auto& slot) { return slot == targetSlot || slot->GetLetter(); });
}

std::string WordBuildSlotManager::GetCurrentWord() const {
    std::string word;
    if (AllSlotsFilled())
        for (auto& slot : slots) word += slot->GetLetter();
    return word;
}

std::vector<Ref<WordBuildSlot>> WordBuildSlotManager::FilledSlots() const {
    std::vector<Ref<WordBuildSlot>> filled;
    for (auto& slot : slots)
        if (!slot->IsAnchored() && slot->GetLetter()) filled.push_back(slot);
    std::ranges::sort(filled, {}, [](auto& slot) { return slot->PlacementOrder; });
    return filled;
}

static bool Fits(const Ref<WordBuildSlot>& slot, const std::string& word) {
    const size_t index = size_t(slot->SlotIndex());
    return index < word.size() && LowerAscii(word)[index] == slot->GetLetter();
}

bool WordBuildSlotManager::IsWordPossible(const std::string& word) const {
    return word.size() == slots.size() &&
           std::ranges::all_of(slots, [&](auto& slot) { return !slot->GetLetter() || Fits(slot, word); });
}

bool WordBuildSlotManager::IsAnyRemainingWordPossible(const Words& remainingWords) const {
    return remainingWords.empty() ||
           std::ranges::any_of(remainingWords, [&](auto& word) { return IsWordPossible(word); });
}

std::set<int> WordBuildSlotManager::ComputeKeepIndices(const Words& remainingWords) const {
    const auto filled = FilledSlots();
    // The first tile that fits any word shows which one the child has in mind.
    Words meant;
    for (auto& slot : filled) {
        std::ranges::copy_if(remainingWords, std::back_inserter(meant),
                             [&](auto& word) { return Fits(slot, word); });
        if (!meant.empty()) break;
    }
    if (meant.empty()) return {};
    const std::string& nearest = *std::ranges::max_element(meant, {}, [&](auto& word) {
        return std::ranges::count_if(filled, [&](auto& slot) { return Fits(slot, word); });
    });

    std::set<int> kept;
    for (auto& slot : filled)
        if (Fits(slot, nearest)) kept.insert(slot->SlotIndex());
    if (kept.size() == filled.size()) kept.erase(filled.back()->SlotIndex());
    return kept;
}

WordBuildSlotManager::Tiles
WordBuildSlotManager::ReturnNonAnchoredTilesSelectively(const std::set<int>& keepIndices) {
    Tiles tiles;
    for (auto& slot : slots)
        if (!keepIndices.contains(slot->SlotIndex()))
            if (auto tile = slot->RemoveTile(true)) tiles.push_back(tile);
    return tiles;
}

WordBuildSlotManager::Tiles WordBuildSlotManager::ReturnNonAnchoredTiles() {
    Tiles tiles;
    for (auto& slot : slots)
        if (auto tile = slot->RemoveTile(false)) tiles.push_back(tile);
    return tiles;
}

// --- Movements ---

void WordBuildSlotManager::PlayShakeOnOccupiedSlots() {
    for (auto& slot : slots) {
        if (slot->IsAnchored() || slot->IsEmpty()) continue;
        slot->Monkey()->PlayDropping();
        slot->PlayShake();
    }
}

void WordBuildSlotManager::PlayCelebration() {
    for (auto& slot : slots) slot->PlayCelebration(0.08 * slot->SlotIndex());
}

void WordBuildSlotManager::MoveTo(float containerY) {
    Tweens::Stop(*slotContainer);
    ObjectTweens::LocalPosition(slotContainer, &Vector3::y, containerY, 0.35).SetEase(Ease::InOutQuad);
}

void WordBuildSlotManager::HideSlotsForFancyIntro() {
    for (auto& slot : slots) slot->GetObject()->localPosition.y = slotOffscreenYOffset;
}

void WordBuildSlotManager::PlaySlotIntroRipple() {
    for (auto& slot : slots)
        RippleHome(slot->GetObject(), 0, -0.8f, 0.4f, 0.85).SetDelay(0.1 * slot->SlotIndex());
}

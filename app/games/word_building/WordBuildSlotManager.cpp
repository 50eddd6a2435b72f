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
        const float middle = float(definitions.size() - 1) / 2;
        const auto object = environmentConfigs->slotTemplate->Instantiate(slotContainer);
        object->localPosition = {slotSpacing * (float(i) - middle), 0};
        const auto slot = object->Get<WordBuildSlot>();
        slots.push_back(slot);
        slot->Initialize(int(i), definitions[i], environment);
        if (environmentConfigs->slotShadowTemplate) SpawnShadow(object);
    }
}

void WordBuildSlotManager::SpawnShadow(const Ref<Object>& slot) {
    const auto shadow = environmentConfigs->slotShadowTemplate->Instantiate(shadowContainer);
    shadow->localPosition = {slot->localPosition.x, slotShadowOffsetY};
    shadow->Get<WordBuildSlotShadow>()->Initialize(slot);
}

void WordBuildSlotManager::Cleanup() {
    slotContainer->DestroyChildren();
    shadowContainer->DestroyChildren();
    slots.clear();
}

// --- Finding a slot ---

Ref<WordBuildSlot> WordBuildSlotManager::FindNearest(Vector3 position, SlotCondition condition) const {
    Ref<WordBuildSlot> nearest;
    float shortestDistance = snapDistance;
    for (auto& slot : slots) {
        const float distance = (slot->AnchorPosition() - position).Length();
        if (distance >= shortestDistance || !condition(*slot)) continue;
        nearest = slot;
        shortestDistance = distance;
    }
    return nearest;
}

Ref<WordBuildSlot> WordBuildSlotManager::FindNearestEmptySlot(Vector3 position) const {
    return FindNearest(position, [](const WordBuildSlot& slot) { return slot.IsEmpty(); });
}
Ref<WordBuildSlot> WordBuildSlotManager::FindNearestAvailableSlot(Vector3 position) const {
    return FindNearest(position, [](const WordBuildSlot& slot) { return !slot.IsAnchored(); });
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
    if (!AllSlotsFilled()) return "";
    std::string word;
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
    if (word.size() != slots.size()) return false;
    return std::ranges::all_of(slots, [&](auto& slot) {
        const bool isOpen = slot->GetLetter() == 0;
        return isOpen || Fits(slot, word);
    });
}

bool WordBuildSlotManager::IsAnyRemainingWordPossible(const Words& remainingWords) const {
    return remainingWords.empty() ||
           std::ranges::any_of(remainingWords, [&](auto& word) { return IsWordPossible(word); });
}

// The words that the child may be spelling: those that fit the tile placed first. If there are none, the tile
// placed next decides, and so on.
static WordBuildSlotManager::Words FindCandidates(const std::vector<Ref<WordBuildSlot>>& filledSlots,
                                                  const WordBuildSlotManager::Words& remainingWords) {
    WordBuildSlotManager::Words candidates;
    for (auto& slot : filledSlots) {
        for (auto& word : remainingWords)
            if (Fits(slot, word)) candidates.push_back(word);
        if (!candidates.empty()) break;
    }
    return candidates;
}

std::set<int> WordBuildSlotManager::ComputeKeepIndices(const Words& remainingWords) const {
    const auto filled = FilledSlots();
    const Words candidates = FindCandidates(filled, remainingWords);
    if (candidates.empty()) return {};
    const auto countFittingTiles = [&](const std::string& word) {
        return std::ranges::count_if(filled, [&](auto& slot) { return Fits(slot, word); });
    };
    const std::string& closestWord = *std::ranges::max_element(candidates, {}, countFittingTiles);

    std::set<int> kept;
    for (auto& slot : filled)
        if (Fits(slot, closestWord)) kept.insert(slot->SlotIndex());
    // All tiles can fit a word without spelling it, say if the word is longer than the row. Then the last
    // tile leaves, so that the row never stays full.
    const bool allFit = kept.size() == filled.size();
    if (allFit) kept.erase(filled.back()->SlotIndex());
    return kept;
}

WordBuildSlotManager::Tiles
WordBuildSlotManager::ReturnNonAnchoredTilesSelectively(const std::set<int>& keepIndices) {
    Tiles tiles;
    for (auto& slot : slots) {
        if (keepIndices.contains(slot->SlotIndex())) continue;
        if (auto tile = slot->RemoveTile(/*isIncorrect*/ true)) tiles.push_back(tile);
    }
    return tiles;
}

WordBuildSlotManager::Tiles WordBuildSlotManager::ReturnNonAnchoredTiles() {
    Tiles tiles;
    for (auto& slot : slots)
        if (auto tile = slot->RemoveTile()) tiles.push_back(tile);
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
        RippleHome(slot->GetObject(), 0, {.overshoot = -0.8f, .swingBack = 0.4f, .seconds = 0.85})
            .SetDelay(0.1 * slot->SlotIndex());
}

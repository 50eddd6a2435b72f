// WordBuildSlotManager: the row of slots for the word being built.
#pragma once

#include "app/games/word_building/EnvironmentConfigs.h"
#include "app/games/word_building/WordBuildSlot.h"
#include "engine/scene/ObjectTemplate.h"

#include <set>

struct WordBuildSlotManagerConfig {
    Asset<ObjectTemplate> slotTemplate;
    Asset<ObjectTemplate> slotShadowTemplate; // if null, slots have no shadows there
    FIELDS(slotTemplate, slotShadowTemplate)
};

class WordBuildSlotManager : public Script {
public:
    using Words = std::vector<std::string>;
    using Tiles = std::vector<Ref<WordBuildLetterTile>>;

    void SetEnvironment(WordBuildEnvironment environment);
    void SpawnSlots(const std::vector<SlotDefinition>& definitions);
    const std::vector<Ref<WordBuildSlot>>& Slots() const { return slots; } // from left to right
    void Cleanup();

    // --- Finding a slot ---
    Ref<WordBuildSlot> FindNearestEmptySlot(Vector3 position) const;     // null if none is within reach
    Ref<WordBuildSlot> FindNearestAvailableSlot(Vector3 position) const; // may already hold a tile
    Ref<WordBuildSlot> FindSlotFor(Vector3 position) const; // an empty one if there's one within reach
    // Highlights the slot where a tile dropped here would land, and tells its monkey to expect it.
    void UpdateMonkeyProximity(Vector3 dragPosition);
    void ResetSlotsAfterDrag(); // undoes UpdateMonkeyProximity
    void RecordPlacement(Ref<WordBuildSlot> slot) { slot->PlacementOrder = ++placementCounter; }

    // --- Spelling ---
    bool AllSlotsFilled() const;
    bool WouldFillAllSlots(const Ref<WordBuildSlot>& targetSlot) const;
    std::string GetCurrentWord() const; // empty until all slots are filled
    bool IsAnyRemainingWordPossible(const Words& remainingWords) const;
    // The slots whose tiles stay after a wrong word because they fit the closest remaining word. At least one
    // tile always leaves.
    std::set<int> ComputeKeepIndices(const Words& remainingWords) const;
    // Both take tiles out of their slots and return them. The first one leaves those at keepIndices in place,
    // and treats the rest as mistakes. Anchored letters always stay.
    Tiles ReturnNonAnchoredTilesSelectively(const std::set<int>& keepIndices);
    Tiles ReturnNonAnchoredTiles();

    // --- Movements ---
    void PlayShakeOnOccupiedSlots();
    void PlayCelebration();
    void NudgeDown() { MoveTo(originalContainerY - 0.5f); }
    void NudgeBack() { MoveTo(originalContainerY); }
    void HideSlotsForFancyIntro();
    void PlaySlotIntroRipple();

    void Fields(Archive& archive) override;

private:
    void Created() override { originalContainerY = slotContainer->localPosition.y; }
    void SpawnShadow(const Ref<Object>& slot);
    using SlotCondition = bool (*)(const WordBuildSlot& slot);
    Ref<WordBuildSlot> FindNearest(Vector3 position, SlotCondition condition) const;
    std::vector<Ref<WordBuildSlot>> FilledSlots() const; // filled by tiles, in the order they were placed
    bool IsWordPossible(const std::string& word) const;  // given the letters in place
    void MoveTo(float containerY);

    EnvironmentConfigs<WordBuildSlotManagerConfig> environmentConfigs;
    Ref<Object> slotContainer, shadowContainer;
    float slotSpacing = 1.5f, snapDistance = 1, slotShadowOffsetY = -11, slotOffscreenYOffset = 8;

    WordBuildEnvironment environment = WordBuildEnvironment::Lava;
    std::vector<Ref<WordBuildSlot>> slots;
    int placementCounter = 0;
    float originalContainerY = 0;
};

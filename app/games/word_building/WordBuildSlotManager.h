// WordBuildSlotManager: the row of slots, which is the word that is being built.
#pragma once

#include "app/games/word_building/EnvironmentConfigs.h"
#include "app/games/word_building/WordBuildSlot.h"
#include "engine/scene/ObjectTemplate.h"

#include <set>

struct WordBuildSlotManagerConfig {
    Asset<ObjectTemplate> slotTemplate;
    Asset<ObjectTemplate> slotShadowTemplate; // none: slots have no shadows there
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

    // --- Where a tile goes ---
    Ref<WordBuildSlot> FindNearestEmptySlot(Vector3 position) const;     // none if no slot is within reach
    Ref<WordBuildSlot> FindNearestAvailableSlot(Vector3 position) const; // the slot may hold a tile
    Ref<WordBuildSlot> FindSlotFor(Vector3 position) const; // an empty one, if there is one within reach
    void UpdateMonkeyProximity(Vector3 dragPosition);
    void ResetSlotsAfterDrag();
    void RecordPlacement(Ref<WordBuildSlot> slot) { slot->PlacementOrder = ++placementCounter; }

    // --- What it spells ---
    bool AllSlotsFilled() const;
    bool WouldFillAllSlots(const Ref<WordBuildSlot>& targetSlot) const;
    std::string GetCurrentWord() const; // empty until all slots are filled
    bool IsAnyRemainingWordPossible(const Words& remainingWords) const;
    // The slots whose tiles stay after a wrong word: those that fit the word which it is nearest to. At least
    // one leaves.
    std::set<int> ComputeKeepIndices(const Words& remainingWords) const;
    Tiles ReturnNonAnchoredTilesSelectively(const std::set<int>& keepIndices); // all others, as mistakes
    Tiles ReturnNonAnchoredTiles();

    // --- How it moves ---
    void PlayShakeOnOccupiedSlots();
    void PlayCelebration();
    void NudgeDown() { MoveTo(originalContainerY - 0.5f); }
    void NudgeBack() { MoveTo(originalContainerY); }
    void HideSlotsForFancyIntro();
    void PlaySlotIntroRipple();

    void Fields(Archive& archive) override;

private:
    void Created() override { originalContainerY = slotContainer->localPosition.y; }
    Ref<WordBuildSlot> FindNearest(Vector3 position, bool mayBeTaken) const;
    std::vector<Ref<WordBuildSlot>> FilledSlots() const; // by tiles, from the first that came to the last
    bool IsWordPossible(const std::string& word) const;  // with the letters that are in place
    void MoveTo(float containerY);

    EnvironmentConfigs<WordBuildSlotManagerConfig> environmentConfigs;
    Ref<Object> slotContainer, shadowContainer;
    float slotSpacing = 1.5f, snapDistance = 1, slotShadowOffsetY = -11, slotOffscreenYOffset = 8;

    WordBuildEnvironment environment = WordBuildEnvironment::Lava;
    std::vector<Ref<WordBuildSlot>> slots;
    int placementCounter = 0;
    float originalContainerY = 0;
};

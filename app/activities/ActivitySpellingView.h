// ActivitySpellingView: a spoken word to spell with tiles. Each sound in the word has a slot, and the slots
// open from left to right.
#pragma once

#include "app/curriculum/ActivityDataSpelling.h"
#include "app/lessons/ActivityView.h"
#include "app/media/SpellingItem.h"
#include "engine/ui/Button.h"
#include "engine/ui/ParticleElement.h"

class ActivitySpellingView : public TypedActivityView<ActivityDataSpelling> {
public:
    using TypedActivityView::TypedActivityView;
    void TriggerEvents(double transitionSeconds) override; // also says the word

private:
    using Graphemes = std::vector<GraphemeData>; // the letters of one sound
    struct Tile {
        Graphemes graphemes;
        int slotIndex = -1; // the slot it belongs in; -1 for a distractor
        Held<SpellingItem> item = {};
        bool IsSilentE() const { return graphemes.front().topStyle == GraphemeTopStyle::SilentE; }
        bool IsDistractor() const { return slotIndex < 0; }
    };

    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

    void OnDataUpdated() override;
    static std::vector<Graphemes> SplitIntoSounds(const Graphemes& word);
    void MakeTiles(const std::vector<Graphemes>& sounds);
    void ShuffleTiles();
    std::vector<Graphemes> LettersInOrder() const;
    void AddSlots(size_t count);
    void AddItemOrigins(size_t count);
    void AddItem(Tile& tile); // adds the tile to the screen
    void PlaceSilentE(const Tile& tile);
    void OnGeometryChanged();

    void CheckAnswer(SpellingSlot& slot);
    void SwapWithTwin(const SpellingSlot& slot);
    void OpenSlots();
    void HandleSuccess();
    void Celebrate();

    Task<> PlayIntroAnimation(double delaySeconds);
    void PlayWordSound();
    Task<> AnimateSoundButton();
    void PulseSoundButton();

    Ref<Element> slotParent, itemParent;
    Ref<Button> soundButton;
    Ref<ParticleElement> clouds;
    std::vector<Held<SpellingSlot>> slots;
    std::vector<Tile> tiles;               // for the child to drag
    std::vector<Tile> silentETiles;        // in their slots from the start
    std::vector<Ref<Element>> itemOrigins; // placeholders at the tiles' starting positions
    std::optional<bool> useSmallMode;      // decided by the first layout
    Tween soundButtonPulse;
};

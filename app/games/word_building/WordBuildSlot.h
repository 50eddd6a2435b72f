// WordBuildSlot: a place for a letter in the word, on a card held by a monkey. It has a fixed letter or takes
// a tile.
#pragma once

#include "app/curriculum/GameContents.h"
#include "app/games/word_building/ITappable.h"
#include "app/games/word_building/SlotMonkey.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/TextRenderer.h"

class WordBuildLetterTile;

class WordBuildSlot : public Script, public ITappable {
public:
    static constexpr double ShakeDuration = 1.1; // in seconds

    int PlacementOrder = 0; // increases with each tile placed in the row

    void Initialize(int index, const SlotDefinition& definition, WordBuildEnvironment environment);
    using Script::Initialize;

    int SlotIndex() const { return slotIndex; }
    bool IsAnchored() const { return anchoredLetter != 0; }          // has a fixed letter
    bool IsEmpty() const { return !IsAnchored() && !occupyingTile; } // no letter in it or on its way
    char GetLetter() const; // in lower case; 0 until its tile has landed
    Ref<SlotMonkey> Monkey() const { return monkey; }
    Ref<Object> CardParent() const { return cardParent; }
    Vector3 AnchorPosition() const { return cardParent->Position(); } // the card's; unrelated to IsAnchored

    void ReceiveTile(Ref<WordBuildLetterTile> tile); // reserves the slot for the tile
    void PlaceTile();                                // call this when the tile has landed
    // Returns null if the slot has no tile. With isIncorrect, the monkey reacts to the mistake.
    Ref<WordBuildLetterTile> RemoveTile(bool isIncorrect = false);

    void SetHighlight(bool on); // a tile released now would land here
    void PlayShake();
    void PlayCelebration(double delay);
    void HandleTap(Vector2 worldPosition) override { monkey->HandleTap(worldPosition); }

    void Fields(Archive& archive) override;

private:
    void ScaleForHighlight(const Ref<Object>& object) const;

    Ref<SpriteRenderer> outlineSprite, highlightSprite;
    Ref<Object> anchoredLetterTile;
    Ref<TextRenderer> anchoredLetterText;
    Ref<SlotMonkey> monkey;
    Ref<Object> cardParent;

    int slotIndex = 0;
    char anchoredLetter = 0;
    bool isHighlighted = false;
    Ref<WordBuildLetterTile> occupyingTile;
};

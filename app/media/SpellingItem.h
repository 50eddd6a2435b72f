// SpellingItem: a tile with the letters for one sound.
#pragma once

#include "app/media/DraggableItemBase.h"
#include "app/media/GraphemeData.h"
#include "app/media/SpellingSlot.h"
#include "engine/motion/Tween.h"

class SpellingItem : public DraggableItemBase {
public:
    SpellingItem(Held<Element> topElement, Slots availableSlots, int correctSlotIndex, GraphemeData shown,
                 bool hideOnAwake)
        : DraggableItemBase(std::move(topElement), std::move(availableSlots), correctSlotIndex, hideOnAwake),
          grapheme(std::move(shown)) {}
    static Held<SpellingItem> Instantiate(const std::vector<Held<SpellingSlot>>& slots, int correctSlotIndex,
                                          const GraphemeData& grapheme, bool hideOnAwake = false);

    const GraphemeData& Grapheme() const { return grapheme; }
    bool IsSilentE() const { return grapheme.topStyle == GraphemeTopStyle::SilentE; }

    void ResetToStartPos() override;
    void MarkCorrect() override;
    void MarkIncorrect() override;
    void MarkCorrectSilently(); // for a silent e that's already in place: no sound, pulse or checkmark

protected:
    bool IsSlotValid(const DragAndDropSlotBase& slot) const override;

private:
    Task<> ShakeAndReturn();

    const GraphemeData grapheme;
    Tween pulse;
};

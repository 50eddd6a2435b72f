// MatchWordItem: a card with a word that may match a picture.
#pragma once

#include "app/media/DraggableItemBase.h"

class MatchWordSlot;

class MatchWordItem : public DraggableItemBase {
public:
    using DraggableItemBase::DraggableItemBase;
    static Held<MatchWordItem> Instantiate(const Ref<MatchWordSlot>& slot, bool hideOnAwake = false);

    // `isSecondaryRotation` tilts the card clockwise, not counterclockwise.
    void SetData(const std::string& word, bool isCorrectWord, bool isSecondaryRotation);
    bool IsCorrectWord() const { return CorrectSlotIndex == 0; }

    void MarkCorrect() override;
    void MarkIncorrect() override;
    // Only changes the card's appearance.
    void MarkDisabled() { TopElement->AddClass("match-word__item--disabled"); }
    void MarkEnabled() { TopElement->RemoveClass("match-word__item--disabled"); }

protected:
    std::string ClassItem() const override { return "match-word__item"; }
    void OnDragEndWithoutSlot() override;

private:
    Task<> Flash();
    Task<> ShakeSoon();
};

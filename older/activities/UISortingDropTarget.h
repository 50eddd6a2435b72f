// UISortingDropTarget: a place on a SortingBoard that holds one card.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/scene/Script.h"

class UISortingObject;

class UISortingDropTarget : public Script {
public:
    void Setup(int dropTargetIndex);

    bool IsFree() const { return !occupying; }
    bool HoldsRightObject() const;
    const Ref<UISortingObject>& OccupyingObject() const { return occupying; }

    void SetHighlighted(bool isHighlighted); // while a card is above or in this place
    void Hold(Ref<UISortingObject> card);
    void Release(const Ref<UISortingObject>& card); // has no effect if another card is in this place

    void Fields(Archive& archive) override;

private:
    Color notActiveColor, activeColor;
    int dropTargetNumber = 0;
    Ref<UISortingObject> occupying;
};

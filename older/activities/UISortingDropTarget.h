// UISortingDropTarget: a place of a SortingBoard, for one card.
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

    void ToggleActiveState(bool isActive); // lights up under a card
    void IncomingObject(Ref<UISortingObject> object);
    void OutgoingObject(const Ref<UISortingObject>& object); // if it is that one's place

    void Fields(Archive& archive) override;

private:
    Color notActiveColor, activeColor;
    int dropTargetNumber = 0;
    Ref<UISortingObject> occupying;
};

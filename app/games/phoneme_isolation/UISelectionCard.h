// UISelectionCard: one of the cards for choosing which part of the words to listen to.
#pragma once

#include "engine/canvas/CanvasButton.h"

class UISelectionCard : public Script, public PointerHandler {
public:
    void AddOnPressedEvent(Owner owner, std::function<void()> callback);
    void SetCardState(bool active); // open or locked
    void SetInteractiveState(bool on) { button->interactable = on; }
    void BounceCardAnim();
    void BlockedCardAnim();

    void Fields(Archive& archive) override;

private:
    void PointerClicked(const WorldPointer&) override;

    Ref<CanvasButton> button;
    Ref<Object> lockedState, unlockedState;
};

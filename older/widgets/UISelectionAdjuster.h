// UISelectionAdjuster: moves part of the page out of the keyboard's way while a text field has focus.
#pragma once

#include "engine/canvas/CanvasTextField.h"

class UISelectionAdjuster : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Started() override;
    void MoveTo(const Ref<CanvasRect>& target);

    Ref<CanvasRect> selectionContainer, onSelectPosition, onDeselectPosition;
    Ref<CanvasTextField> inputField;
};

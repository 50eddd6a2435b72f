// UISelectionAdjuster: moves a part of the page out of the way of the keyboard while a text field has the
// focus.
#pragma once

#include "engine/canvas/CanvasTextField.h"

class UISelectionAdjuster : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Started() override;
    void MoveTo(const Ref<CanvasRect>& place);

    Ref<CanvasRect> selectionContainer, onSelectPosition, onDeselectPosition;
    Ref<CanvasTextField> inputField;
};

// UICheckBox: a toggle that sends its owner a message when it changes, provided it has a check mark.
#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasText.h"
#include "engine/canvas/CanvasToggle.h"

class UICheckBox : public Script {
public:
    void OnCheckBoxToggle(); // same as tapping it

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void ShowAndReport(bool isChecked);

    Ref<Object> owner; // gets the message; without an owner, this object and all its parents do
    Ref<Object> checkImg;
    Ref<CanvasButton> checkBoxButton; // an additional area to tap
    std::string msgToSendUp;
    Ref<CanvasText> label;
    Color colorLabelDefault = Color::White(), colorLabelActivated{0.2274f, 0.3137f, 1, 1};
};

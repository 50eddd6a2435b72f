// UICheckBox: a toggle that tells somebody by a message whether it is on.
#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasText.h"
#include "engine/canvas/CanvasToggle.h"

class UICheckBox : public Script {
public:
    void OnCheckBoxToggle(); // as a tap on it does

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Show(bool isChecked);

    Ref<Object> owner; // gets the message; without one its own object and those around it do
    Ref<Object> checkImg;
    Ref<CanvasButton> checkBoxButton; // a second place to tap
    std::string msgToSendUp;
    Ref<CanvasText> label;
    Color colorLabelDefault = Color::White(), colorLabelActivated{0.2274f, 0.3137f, 1, 1};
};

// Toggle: a switch that is on or off, with its own label.
//
//     <Toggle name="Music" text="Music" value="true"/>
//
// In style sheets, its parts are .toggle__mark with a .toggle__knob in it, and .toggle__label. While it's on,
// it's :checked.
#pragma once

#include "engine/ui/Label.h"

class Toggle : public Element {
public:
    Toggle();

    bool IsOn() const { return isOn; }
    void Set(bool newValue); // raises ValueChanged<bool>
    void SetWithoutEvent(bool newValue);
    Ref<Label> GetLabel() const { return label; }

    void Fields(Archive& archive) override;

private:
    void SetText(const std::string& text) { label->SetText(text); }

    Held<Label> label;
    bool isOn = false;
};

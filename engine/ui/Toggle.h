// Toggle: is on or off, with a label of its own.
//
//     <Toggle name="Music" text="Music" value="true"/>
//
// Sheets reach its parts as .toggle__mark with a .toggle__knob in it and .toggle__label, and its state as
// :checked.
#pragma once

#include "engine/ui/Label.h"

class Toggle : public Element {
public:
    Toggle();

    bool IsOn() const { return on; }
    void Set(bool newValue); // raises ValueChanged<bool>
    void SetWithoutEvent(bool newValue);
    Ref<Label> GetLabel() const { return label; }

    void Fields(Archive& archive) override;

private:
    void SetText(const std::string& text) { label->SetText(text); }

    Held<Label> label;
    bool on = false;
};

#include "engine/ui/Toggle.h"

#include "engine/ui/LayoutTemplate.h"

CONTROL(Toggle)

Toggle::Toggle() {
    AddClass("toggle");
    auto mark = Add<Element>();
    mark->AddClass("toggle__mark");
    mark->Add<Element>()->AddClass("toggle__knob");
    label = Add<Label>();
    label->AddClass("toggle__label");
    On<Click>({}, [this](Click&) { Set(!isOn); });
}

void Toggle::Set(bool newValue) {
    const bool wasOn = isOn;
    SetWithoutEvent(newValue);
    RaiseValueChanged(wasOn, [this] { return isOn; });
}

void Toggle::SetWithoutEvent(bool newValue) {
    isOn = newValue;
    SetChecked(isOn);
}

void Toggle::Fields(Archive& archive) {
    Element::Fields(archive);
    ::Set(archive, "text", this, &Toggle::SetText);
    ::Set(archive, "value", this, &Toggle::SetWithoutEvent);
}

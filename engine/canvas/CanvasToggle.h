// CanvasToggle: a switch that changes when tapped. Of the toggles in a group, only one is on.
//
//     <CanvasToggle isOn="true" mark="#Tick" group="#Sizes"/>
#pragma once

#include "engine/canvas/CanvasControl.h"

class CanvasToggle;

class CanvasToggleGroup : public Component {
public:
    bool allowsNone = false;
    std::vector<Ref<CanvasToggle>> Toggles() const; // active ones, in tree order

    void Fields(Archive& archive) override;
};

class CanvasToggle : public CanvasControl {
public:
    // Both are raised for every change, by a tap or by code: Changed for C++ handlers, Toggled for the calls
    // that a scene has wired to it.
    Event<bool> Changed;
    WiredEvent Toggled;
    bool IsOn() const { return on; }
    void Set(bool newValue);
    void SetWithoutEvent(bool newValue);
    Ref<CanvasToggleGroup> Group() const { return group; }

    void Fields(Archive& archive) override;

private:
    void Enabled() override { SetWithoutEvent(on); }
    void PointerClicked(const WorldPointer&) override;

    bool on = false;
    Ref<Object> mark; // shown while it's on
    Ref<CanvasToggleGroup> group;
};

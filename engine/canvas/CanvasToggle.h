// CanvasToggle: is on or off, and changes when it is tapped. Of toggles that name the same group, one is on.
//
//     <CanvasToggle isOn="true" mark="#Tick" group="#Sizes"/>
#pragma once

#include "engine/canvas/CanvasControl.h"

class CanvasToggle;

class CanvasToggleGroup : public Component {
public:
    bool allowsNone = false;
    std::vector<Ref<CanvasToggle>> Toggles() const; // that are active, in the order of the tree

    void Fields(Archive& archive) override;
};

class CanvasToggle : public CanvasControl {
public:
    Event<bool> Changed; // also when code switches it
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
    Ref<Object> mark; // seen while it is on
    Ref<CanvasToggleGroup> group;
};

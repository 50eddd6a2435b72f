#include "engine/canvas/CanvasToggle.h"

#include "engine/scene/Scenes.h"

COMPONENT(CanvasToggleGroup)
COMPONENT(CanvasToggle)

void CanvasToggleGroup::Fields(Archive& archive) { EACH_FIELD(archive, allowsNone); }

std::vector<Ref<CanvasToggle>> CanvasToggleGroup::Toggles() const {
    auto toggles = Scenes::FindAll<CanvasToggle>();
    std::erase_if(toggles, [&](const Ref<CanvasToggle>& toggle) { return toggle->Group() != this; });
    return toggles;
}

void CanvasToggle::Fields(Archive& archive) {
    CanvasControl::Fields(archive);
    archive("isOn", on);
    EACH_FIELD(archive, mark, group);
    archive("toggled", Toggled);
}

// In a group, the toggle that's on stays on when tapped, unless allowsNone is set.
void CanvasToggle::PointerClicked(const WorldPointer&) {
    const bool mustStayOn = on && group && !group->allowsNone;
    if (IsInteractable() && !mustStayOn) Set(!on);
}

void CanvasToggle::Set(bool newValue) {
    if (on == newValue) return;
    SetWithoutEvent(newValue);
    if (newValue && group)
        for (const Ref<CanvasToggle>& other : group->Toggles())
            if (other && other != this) other->Set(false);
    Changed(newValue);
    Toggled();
}

void CanvasToggle::SetWithoutEvent(bool newValue) {
    on = newValue;
    if (mark) mark->SetActive(on);
}

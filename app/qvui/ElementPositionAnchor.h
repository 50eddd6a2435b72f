// ElementPositionAnchor: keeps its object under the center of an element, so that things in the world can
// target something on a page.
#pragma once

#include "app/qvui/PositionExtensions.h"
#include "engine/scene/Script.h"

class ElementPositionAnchor : public Script {
public:
    // Moves this object to the element after each frame's layout, until the element is removed from its page.
    void Follow(const Ref<Element>& element, const Ref<Camera>& camera, float distance = 10) {
        following.Cancel();
        following = element->ScheduleEvery(*this, 0, [this, element, camera, distance] {
            if (IsActive() && camera)
                GetObject()->SetPosition(PositionExtensions::GetWorldPosition(element, camera, distance));
        });
    }

private:
    ScheduledStep following;
};

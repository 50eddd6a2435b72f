// ElementPositionAnchor: keeps its object under the middle of an element, so that things of the world can aim
// at something on a page.
#pragma once

#include "app/qvui/PositionExtensions.h"
#include "engine/scene/Script.h"

class ElementPositionAnchor : public Script {
public:
    // Keeps this object at the element, in each frame after the layout, until the element leaves its page.
    void Follow(const Ref<Element>& element, const Ref<Camera>& camera, float distance = 10) {
        following.Pause();
        following = element->ScheduleEvery(*this, 0, [this, element, camera, distance] {
            if (IsActive() && camera)
                GetObject()->SetPosition(PositionExtensions::GetWorldPosition(element, camera, distance));
        });
    }

private:
    ScheduledStep following;
};

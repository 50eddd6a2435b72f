// ElementPositionAnchor: keeps its object under the middle of an element, so that things of the world can aim
// at something on a page.
#pragma once

#include "app/qvui/PositionExtensions.h"
#include "engine/scene/Script.h"

class ElementPositionAnchor : public Script {
public:
    void Follow(Ref<Element> target, Ref<Camera> through, float distance = 10) {
        element = target, camera = through, zDepth = distance;
    }

private:
    void LateFrame() override {
        if (!element || !camera || !element->GetPanel()) return;
        GetObject()->SetPosition(PositionExtensions::GetWorldPosition(element, camera, zDepth));
    }

    Ref<Element> element;
    Ref<Camera> camera;
    float zDepth = 10; // from the camera
};

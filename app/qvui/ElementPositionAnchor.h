// ElementPositionAnchor: keeps its object under the middle of an element, so that things of the world can aim
// at something on a page.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/scene/Script.h"
#include "engine/ui/Panel.h"

class ElementPositionAnchor : public Script {
public:
    void Follow(Ref<Element> target, Ref<Camera> through, float distance = 10) {
        element = target, camera = through, zDepth = distance;
    }

private:
    void LateFrame() override {
        if (!element || !camera || !element->GetPanel()) return;
        Vector2 onScreen = element->GetPanel()->ToScreen(element->PanelBox().Center());
        GetObject()->SetPosition(camera->ScreenToWorld(onScreen, zDepth));
    }

    Ref<Element> element;
    Ref<Camera> camera;
    float zDepth = 10; // from the camera
};

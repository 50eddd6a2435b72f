// AttachToBottomOfCamera: keeps its object at the bottom of the main camera's view.

#include "engine/draw/Camera.h"
#include "engine/scene/Script.h"

class AttachToBottomOfCamera : public Script {
    void LateFrame() override;
};
COMPONENT(AttachToBottomOfCamera)

void AttachToBottomOfCamera::LateFrame() {
    auto camera = Camera::Main();
    const Vector3 eye = camera->GetObject()->Position();
    GetObject()->SetPosition({eye.x, eye.y - camera->halfHeight, GetObject()->Position().z});
}

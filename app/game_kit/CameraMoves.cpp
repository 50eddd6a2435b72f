#include "app/game_kit/CameraMoves.h"

#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"

COMPONENT(CameraFollow)
COMPONENT(CameraLeastWidth)

void CameraFollow::Fields(Archive& archive) { EACH_FIELD(archive, target, smoothSpeed); }

void CameraFollow::FixedFrame() {
    if (!target) return;
    Vector3 position = GetObject()->Position();
    position.x = Lerp(position.x, target->Position().x, smoothSpeed * float(Clock::FixedStep));
    GetObject()->SetPosition(position);
}

void CameraLeastWidth::Created() {
    minHalfHeight = GetObject()->Get<Camera>()->halfHeight;
    Fit();
}

void CameraLeastWidth::SetWidth(float units) {
    width = units;
    Fit();
}

void CameraLeastWidth::Fit() {
    const auto camera = GetObject()->Get<Camera>();
    const float halfHeightForWidth = width / camera->Aspect() / 2;
    camera->halfHeight = std::max(minHalfHeight, halfHeightForWidth);
}

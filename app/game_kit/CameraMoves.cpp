#include "app/game_kit/CameraMoves.h"

#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"

COMPONENT(CameraFollow)
COMPONENT(CameraLeastWidth)

void CameraFollow::Fields(Archive& archive) { EACH_FIELD(archive, target, smoothSpeed); }

void CameraFollow::FixedFrame() {
    if (!target) return;
    Vector3 place = GetObject()->Position();
    place.x = Lerp(place.x, target->Position().x, smoothSpeed * float(Clock::FixedStep));
    GetObject()->SetPosition(place);
}

void CameraLeastWidth::Created() {
    halfHeight = GetObject()->Get<Camera>()->halfHeight;
    Fit();
}

void CameraLeastWidth::SetWidth(float units) {
    width = units;
    Fit();
}

void CameraLeastWidth::Fit() {
    const auto camera = GetObject()->Get<Camera>();
    camera->halfHeight = std::max(halfHeight, width / camera->Aspect() / 2);
}

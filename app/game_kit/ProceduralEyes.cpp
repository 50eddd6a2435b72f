#include "app/game_kit/ProceduralEyes.h"

#include "engine/base/Maths.h"
#include "engine/base/SmoothingFactor.h"

COMPONENT(ProceduralEyes)

void ProceduralEyes::Frame() {
    const Ref<Object> target = lookAt ? lookAt : GetObject();
    const Vector2 targetPosition = target->Position().Flat();
    for (auto& [eye, radius] : Eyes) {
        const Vector2 direction = (targetPosition - eye->Parent()->Position().Flat()).Normalized();
        const Vector3 endPosition = direction * radius;
        eye->localPosition = Lerp(eye->localPosition, endPosition, SmoothingFactor(Speed));
    }
}

#include "app/game_kit/ProceduralEyes.h"

#include "engine/base/Maths.h"
#include "engine/base/SmoothingFactor.h"

COMPONENT(ProceduralEyes)

void ProceduralEyes::Frame() {
    const Vector2 seen = (lookAt ? lookAt : GetObject())->Position().Flat();
    for (auto& [eye, radius] : Eyes) {
        const Vector2 way = seen - eye->Parent()->Position().Flat();
        eye->localPosition =
            Lerp(eye->localPosition, Vector3(way.Normalized() * radius), SmoothingFactor(Speed));
    }
}

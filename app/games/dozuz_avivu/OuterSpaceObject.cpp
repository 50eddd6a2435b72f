#include "app/games/dozuz_avivu/OuterSpaceObject.h"

#include "engine/base/Random.h"
#include "engine/base/SmoothingFactor.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(ObjectTravelLine)
COMPONENT(OuterSpaceObject)

void ObjectTravelLine::Fields(Archive& archive) {
    EACH_FIELD(archive, startPt, midPt, endPt, startScaleFactor);
}

void OuterSpaceObject::Fields(Archive& archive) { EACH_FIELD(archive, speed, encaseObject); }

void OuterSpaceObject::Setup(Ref<ObjectTravelLine> lineToTravel) {
    constexpr float farAway = 0.2f;
    travelLine = lineToTravel;
    destPoint = travelLine->midPt;
    isMovingToPoint = true;
    GetObject()->SetPosition(travelLine->startPt);
    GetObject()->localScale = {farAway, farAway, 1};
    Bob();
}

void OuterSpaceObject::Bob() {
    const double seconds = Random::Range(2.f, 4.f);
    const float height = Random::Range(0.15f, 0.25f);
    const auto move = [&](float to, Ease ease) {
        return ObjectTweens::LocalPosition(encaseObject, &Vector3::y, to, seconds).SetEase(ease);
    };
    Sequence()
        .Then(move(height, Ease::InQuad))
        .Wait(seconds) // rests up there for as long as the movement took
        .Then(move(0, Ease::OutQuad))
        .Wait(seconds)
        .SetLoops(Tween::Endless)
        .SetOwner(*this);
}

void OuterSpaceObject::MoveAlongLine() {
    destPoint = travelLine->endPt;
    isMovingToPoint = isLeaving = true;
}

void OuterSpaceObject::Frame() {
    if (!isMovingToPoint) return;
    const float share = SmoothingFactor(speed);
    const float fullScale = travelLine->startScaleFactor;
    GetObject()->localScale = Lerp(GetObject()->localScale, Vector3{fullScale, fullScale, 1}, share);
    GetObject()->SetPosition(Lerp(GetObject()->Position().Flat(), destPoint, share));
    constexpr float near = 0.3f;
    if ((destPoint - GetObject()->Position().Flat()).Length() > near) return;
    isMovingToPoint = false;
    if (isLeaving) GetObject()->Destroy();
}

#include "app/games/vavoro_vazur/FingerGrip.h"

#include "engine/draw/Camera.h"

void FingerGrip::Take(Object& thing, const WorldPointer& pointer) {
    finger = pointer.id;
    place = pointer.screen;
    offset = thing.Position().Flat() - pointer.world;
    trail = {};
    trail.AppendSample(thing.Position().Flat());
}

Vector2 FingerGrip::Goal() const { return Camera::Main()->ScreenToWorld(place).Flat() + offset; }

void FingerGrip::Carry(Object& thing) {
    thing.SetPosition({Goal(), thing.Position().z});
    trail.AppendSample(Goal());
}

Vector2 FingerGrip::Fling(float atMost) const {
    const Vector2 speed = trail.ComputeVelocity(Goal());
    return speed.Normalized() * std::min(speed.Length(), atMost);
}

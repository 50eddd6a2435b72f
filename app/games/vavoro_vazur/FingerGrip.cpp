#include "app/games/vavoro_vazur/FingerGrip.h"

#include "engine/draw/Camera.h"

void FingerGrip::Touch(const Object& thing, const WorldPointer& pointer) {
    touchedAt[pointer.id] = pointer.world - thing.Position().Flat();
}

void FingerGrip::Take(const WorldPointer& pointer) {
    finger = pointer.id;
    place = pointer.screen;
    trail = {};
    trail.AppendSample(place);
}

void FingerGrip::Carry(Object& thing) {
    thing.SetPosition({Camera::Main()->ScreenToWorld(place).Flat() - touchedAt[finger], thing.Position().z});
    trail.AppendSample(place);
}

Vector2 FingerGrip::Fling(float atMost) const {
    const Vector2 speed = trail.ComputeVelocity(place) * Camera::Main()->UnitsPerPixel();
    return speed.Normalized() * std::min(speed.Length(), atMost);
}

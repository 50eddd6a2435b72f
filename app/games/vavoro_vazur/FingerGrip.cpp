#include "app/games/vavoro_vazur/FingerGrip.h"

#include "engine/draw/Camera.h"

void FingerGrip::Touch(const Object& thing, const WorldPointer& pointer) {
    touchedAt[pointer.id] = pointer.world - thing.Position().Flat();
}

void FingerGrip::Take(const WorldPointer& pointer) {
    if (fingers.Take(pointer.id, pointer.screen)) Lead(pointer);
}

void FingerGrip::Lead(const WorldPointer& pointer) {
    held = touchedAt[pointer.id];
    place = pointer.screen;
    trail = {};
    trail.AppendSample(place);
}

void FingerGrip::Move(const WorldPointer& pointer) {
    if (!fingers.Follow(pointer.id, pointer.screen)) return;
    if (fingers.HasNewLeader()) Lead(pointer);
    place = pointer.screen;
}

bool FingerGrip::LetGo(const WorldPointer& pointer) {
    return fingers.Remove(pointer.id) && fingers.IsEmpty();
}

void FingerGrip::Carry(Object& thing) {
    thing.SetPosition({Camera::Main()->ScreenToWorld(place).Flat() - held, thing.Position().z});
    trail.AppendSample(place);
}

Vector2 FingerGrip::Fling(float atMost) const {
    const Vector2 speed = trail.ComputeVelocity(place) * Camera::Main()->UnitsPerPixel();
    return speed.Normalized() * std::min(speed.Length(), atMost);
}

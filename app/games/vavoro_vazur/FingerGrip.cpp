#include "app/games/vavoro_vazur/FingerGrip.h"

#include "engine/draw/Camera.h"

void FingerGrip::Touch(const Object& object, const WorldPointer& pointer) {
    touchOffsets[pointer.id] = pointer.world - object.Position().Flat();
}

void FingerGrip::BeginDrag(const WorldPointer& pointer) {
    if (fingers.AddAndLeadIfFirst(pointer.id, pointer.screen)) Lead(pointer);
}

void FingerGrip::Lead(const WorldPointer& pointer) {
    leaderOffset = touchOffsets[pointer.id];
    leaderPosition = pointer.screen;
    trail = {};
    trail.AppendSample(leaderPosition);
}

void FingerGrip::Move(const WorldPointer& pointer) {
    if (!fingers.Follow(pointer.id, pointer.screen)) return;
    if (fingers.HasNewLeader()) Lead(pointer);
    leaderPosition = pointer.screen;
}

bool FingerGrip::LetGo(const WorldPointer& pointer) {
    const bool wasHolding = fingers.Remove(pointer.id);
    return wasHolding && fingers.IsEmpty();
}

void FingerGrip::Carry(Object& object) {
    const Vector2 fingerInWorld = Camera::Main()->ScreenToWorld(leaderPosition).Flat();
    object.SetPosition({fingerInWorld - leaderOffset, object.Position().z});
    trail.AppendSample(leaderPosition);
}

Vector2 FingerGrip::ThrowVelocity(float maxSpeed) const {
    const Vector2 velocity = trail.ComputeVelocity(leaderPosition) * Camera::Main()->UnitsPerPixel();
    return velocity.Normalized() * std::min(velocity.Length(), maxSpeed);
}

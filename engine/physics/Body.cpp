#include "engine/physics/Body.h"

#include "engine/base/Clock.h"

COMPONENT(Body)

void Body::Fields(Archive& archive) {
    EACH_FIELD(archive, kind, mass, gravityScale, inertia, velocity, spin);
}

void Body::Push(Vector2 impulse) {
    if (kind == BodyKind::Dynamic && mass > 0) velocity += impulse / mass;
}

void Body::Push(Vector2 impulse, Vector2 worldPoint) {
    Push(impulse);
    const Vector2 arm = worldPoint - GetObject()->Position().Flat();
    Turn(arm.x * impulse.y - arm.y * impulse.x);
}

void Body::Turn(float impulse) { AddTorque(impulse / float(Clock::FixedStep)); }

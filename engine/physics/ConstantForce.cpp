#include "engine/physics/ConstantForce.h"

#include "engine/physics/Body.h"

COMPONENT(ConstantForce)

void ConstantForce::Fields(Archive& archive) { EACH_FIELD(archive, force, torque); }

void ConstantForce::FixedFrame() {
    if (Ref<Body> body = GetObject()->Get<Body>()) {
        body->AddForce(force);
        body->AddTorque(torque);
    }
}

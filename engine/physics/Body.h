// Body: gives an object weight. It falls, can be pushed, rotates, and bounces off obstacles.
//
//     <Object name="Ball" position="0 4">
//         <CircleCollider radius="0.5" bounce="0.8"/>
//         <Body/>
//     </Object>
//
// The colliders on its object and below it form its shape, and it rotates around the object's position.
// Scripts can move the object like any other, and the body continues from there. An object with colliders but
// no body stays put until moved.
#pragma once

#include "engine/scene/Object.h"

#include <optional>

// Dynamic bodies fall and can be pushed. Kinematic ones have a velocity that nothing changes. Static ones
// stay still. A disabled body (SetEnabled) also stays still, and nothing touches it.
ENUM(BodyKind, Dynamic, Kinematic, Static)

class Body : public Component {
public:
    BodyKind kind = BodyKind::Dynamic;
    float mass = 1;
    float gravityScale = 1; // 0: it floats
    // How hard the body is to rotate: 0 keeps it upright; if empty, its shape decides.
    std::optional<float> inertia;
    Vector2 velocity; // units per second
    float spin = 0;   // degrees per second, counter-clockwise

    // Pushes a dynamic body once. An impulse of 1 changes its velocity by 1 if its mass is 1.
    void Push(Vector2 impulse);
    void Push(Vector2 impulse, Vector2 worldPoint); // at this point, so it also rotates
    // Gives a dynamic body a spin. An impulse of 1 adds 1 radian per second, counter-clockwise, if its
    // inertia is 1.
    void Turn(float impulse);
    // Forces act for one fixed step. Use ConstantForce for lasting ones.
    void AddForce(Vector2 further) { force += further; }
    void AddTorque(float further) { torque += further; }

    void Fields(Archive& archive) override;

private:
    friend class World;
    void Created() override { all.push_back(this); }
    void Ended() override { std::erase(all, this); }

    Vector2 force;
    float torque = 0;
    static inline std::vector<Body*> all; // including disabled ones
};

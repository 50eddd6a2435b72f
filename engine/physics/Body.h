// Body: gives an object weight. It falls, is pushed, turns, and bounces off what is in its way.
//
//     <Object name="Ball" position="0 4">
//         <CircleCollider radius="0.5" bounce="0.8"/>
//         <Body/>
//     </Object>
//
// A body's shape are the colliders on its object and below it, and it turns about the object's position.
// Scripts may move the object as any other: the body goes on from there. What has colliders but no body
// stands still until it is moved.
#pragma once

#include "engine/scene/Object.h"

#include <optional>

// Dynamic bodies fall and are pushed. Kinematic ones have a velocity, but nothing changes it. Static ones
// stand still. A body that is switched off (SetEnabled) stands still too, and nothing touches it.
ENUM(BodyKind, Dynamic, Kinematic, Static)

class Body : public Component {
public:
    BodyKind kind = BodyKind::Dynamic;
    float mass = 1;
    float gravityScale = 1; // 0: it floats
    // The body's weight against turning: 0 keeps it upright, none leaves it to its shape.
    std::optional<float> inertia;
    Vector2 velocity; // in units a second
    float spin = 0;   // in degrees a second, counter-clockwise

    // Pushes a dynamic one once, which changes its velocity: by 1 at a mass of 1.
    void Push(Vector2 impulse);
    void Push(Vector2 impulse, Vector2 worldPoint); // where it is hit, so that it turns too
    void Turn(float impulse);
    // Forces act on the body for one fixed step. A ConstantForce goes on.
    void AddForce(Vector2 further) { force += further; }
    void AddTorque(float further) { torque += further; }

    void Fields(Archive& archive) override;

private:
    friend class World;
    void Created() override { all.push_back(this); }
    void Ended() override { std::erase(all, this); }

    Vector2 force;
    float torque = 0;
    static inline std::vector<Body*> all; // those that are switched off too
};

// ContactHandler: a script that detects what touches its object.
//
//     class Basket : public Script, public ContactHandler {
//         void TriggerEntered(const Contact& with) override { if (with.tag == "Ball") ++score; }
//     };
//
// Two colliders touch when they overlap, however they got there. If one is a trigger, an area that things
// enter, they pass through each other. Two solid ones collide. Scripts on both sides are notified: those on
// the collider's object and those on its Body's object. Disabling, hiding or destroying something counts as
// leaving.
#pragma once

#include "engine/physics/Collider.h"

// The other side. Its tag can still be read after it's gone.
struct Contact {
    Ref<Collider> collider;
    Ref<Object> object;
    std::string tag;
};

class ContactHandler {
public:
    ContactHandler() { ++count; }
    ContactHandler(const ContactHandler&) = delete;
    virtual ~ContactHandler() { --count; }

    virtual void TriggerEntered(const Contact&) {}
    virtual void TriggerStayed(const Contact&) {} // in each later fixed step
    virtual void TriggerLeft(const Contact&) {}

    virtual void CollisionEntered(const Contact&) {}
    virtual void CollisionStayed(const Contact&) {}
    virtual void CollisionLeft(const Contact&) {}

private:
    friend class World;
    static inline int count = 0; // if there are no handlers and no bodies, World ignores colliders
};

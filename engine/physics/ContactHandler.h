// ContactHandler: a script that notices what touches its object.
//
//     class Basket : public Script, public ContactHandler {
//         void TriggerEntered(const Contact& with) override { if (with.tag == "Ball") ++score; }
//     };
//
// Two colliders touch where they overlap, whoever has moved them. If one of them is a trigger, an area that
// things enter, both pass through each other. Two solid ones collide. The scripts of both sides hear of it,
// those on the object of the collider and those on the object of its Body. What is switched off, hidden or
// destroyed has left.
#pragma once

#include "engine/physics/Collider.h"

// The other side. Its tag can still be read when it is gone.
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
    virtual void TriggerStayed(const Contact&) {} // in each fixed step after
    virtual void TriggerLeft(const Contact&) {}

    virtual void CollisionEntered(const Contact&) {}
    virtual void CollisionStayed(const Contact&) {}
    virtual void CollisionLeft(const Contact&) {}

private:
    friend class World;
    static inline int count = 0; // without any, and without bodies, nobody looks for contacts
};

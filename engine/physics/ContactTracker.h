// ContactTracker: tells ContactHandlers when colliders start, continue and stop touching.
#pragma once

#include "engine/physics/ContactHandler.h"

#include <array>
#include <map>
#include <vector>

class ContactTracker {
public:
    struct Side {
        Collider* collider;
        Ref<Object> bodyObject; // also notified
    };
    using Pair = std::array<Side, 2>; // lower serial number first
    // Takes all pairs touching in this step, in any order. Duplicates are fine.
    void Update(const std::vector<Pair>& pairs);

private:
    struct Key {
        uint64_t first, second; // serial numbers
        bool isTrigger;         // whether one of them is
        auto operator<=>(const Key&) const = default;
    };
    struct Listener {
        Contact own; // what the other side is told
        Ref<Object> bodyObject;
    };
    struct Touch {
        std::array<Listener, 2> sides;
        bool isNew = true;
    };
    enum class Moment { Entered, Stayed, Left };

    static Key KeyOf(const Pair& pair);
    static Listener ListenerFor(const Side& side);
    static void NotifyBoth(const Touch& touch, bool isTrigger, Moment moment);
    static void NotifyListener(const Listener& listener, const Contact& other, bool isTrigger, Moment moment);
    static void NotifyObject(const Ref<Object>& object, const Contact& other, bool isTrigger, Moment moment);
    static void NotifyHandler(ContactHandler& handler, const Contact& other, bool isTrigger, Moment moment);

    std::map<Key, Touch> touches; // by serial number, so that the order is always the same
};

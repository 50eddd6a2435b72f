// Touches: which colliders touch. Tells ContactHandlers when that starts, continues and ends.
#pragma once

#include "engine/physics/ContactHandler.h"

#include <array>
#include <map>
#include <tuple>
#include <vector>

class Touches {
public:
    struct Side {
        Collider* collider;
        Ref<Object> bodyObject; // also notified
    };
    using Pair = std::array<Side, 2>; // lower serial number first
    // Takes all pairs touching in this step, in any order. Duplicates are fine.
    void Follow(const std::vector<Pair>& pairs);

private:
    using Key = std::tuple<uint64_t, uint64_t, bool>; // serial numbers, and whether one is a trigger
    struct Listener {
        Contact own;
        Ref<Object> bodyObject;
    };
    struct Touch {
        std::array<Listener, 2> sides;
        bool isNew = true;
    };
    enum class Moment { Entered, Stayed, Left };

    static Key KeyOf(const Pair& pair);
    static void Tell(const Key& key, const Touch& touch, Moment moment);

    std::map<Key, Touch> touches; // by serial number, so that the order is always the same
};

// Touches: which colliders touch. Tells their ContactHandlers when that begins, lasts and ends.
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
        Ref<Object> bodyObject; // hears of it, too
    };
    using Pair = std::array<Side, 2>; // first the one with the lower number
    // All pairs that touch in this step, in any order; some may be named twice.
    void Follow(const std::vector<Pair>& pairs);

private:
    using Key = std::tuple<uint64_t, uint64_t, bool>; // the colliders' numbers, and whether one is a trigger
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

    std::map<Key, Touch> touches; // by their numbers, so that all are told in the same order each time
};

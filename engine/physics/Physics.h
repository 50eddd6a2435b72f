// Physics: what lies where in the world, as its colliders are at this moment, and which of them touch.
#pragma once

#include "engine/physics/Collider.h"

#include <limits>
#include <string>
#include <vector>

class Camera;

class Physics {
public:
    using Layers = std::vector<std::string>; // whose objects count; all of them if there are none

    // The nearest to the viewer, then what is drawn on top.
    static Ref<Collider> At(Vector2 worldPoint, const Layers& layers = {});
    // All of them, in the order in which they were switched on. A radius of 0 means the point itself.
    static std::vector<Ref<Collider>> Within(Vector2 worldPoint, float radius, const Layers& layers = {});
    // Through a camera, at most so far away from it.
    static Ref<Collider> UnderScreen(Vector2 screenPoint, const Camera& camera, const Layers& layers = {},
                                     float distance = std::numeric_limits<float>::infinity());

    // Objects of two layers, or of one, can pass through each other without noticing.
    static void SetCollide(const std::string& layer, const std::string& other, bool on);
    static bool DoCollide(const std::string& layer, const std::string& other);

private:
    friend class World;
    static inline int ruleChanges = 0;
};

// Physics: what lies where in the world, as its colliders are at this moment.
#pragma once

#include "engine/physics/Collider.h"

#include <limits>
#include <string>
#include <vector>

class Camera;

class Physics {
public:
    using Layers = std::vector<std::string>; // whose objects count; all of them if there are none

    // The nearest to the viewer comes first, then what is drawn on top.
    static Ref<Collider> At(Vector2 worldPoint, const Layers& layers = {});
    static std::vector<Ref<Collider>> AllAt(Vector2 worldPoint, size_t most, const Layers& layers = {});
    static std::vector<Ref<Collider>> Within(Vector2 worldPoint, float radius, const Layers& layers = {});
    // Through a camera, at most so far away from it.
    static Ref<Collider> UnderScreen(Vector2 screenPoint, const Camera& camera, const Layers& layers = {},
                                     float distance = std::numeric_limits<float>::infinity());

    static std::vector<Ref<Object>> ObjectsAt(Vector2 worldPoint); // in no order
};

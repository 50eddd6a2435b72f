// Physics: finds the colliders at a point in the world, and sets which layers can touch.
#pragma once

#include "engine/physics/Collider.h"

#include <limits>
#include <string>
#include <vector>

class Camera;

class Physics {
public:
    using Layers = std::vector<std::string>; // only these layers count; all if empty

    // The one nearest to the viewer; on a tie, the one drawn on top.
    static Ref<Collider> At(Vector2 worldPoint, const Layers& layers = {});
    // All of them, in the order they were enabled. A radius of 0 means the point itself.
    static std::vector<Ref<Collider>> Within(Vector2 worldPoint, float radius, const Layers& layers = {});
    // As seen through a camera, at most this far from it.
    static Ref<Collider> UnderScreen(Vector2 screenPoint, const Camera& camera, const Layers& layers = {},
                                     float maxDistance = std::numeric_limits<float>::infinity());

    // Whether objects on two layers, or on the same one, can touch. If not, they pass through each other
    // and no ContactHandler is told.
    static void SetCollide(const std::string& layer, const std::string& other, bool on);
    static bool DoCollide(const std::string& layer, const std::string& other);

private:
    friend class World;
    static inline int ruleChanges = 0; // how often SetCollide was called
};

#include "engine/physics/Physics.h"

#include "engine/base/Singletons.h"
#include "engine/draw/Camera.h"
#include "engine/draw/WorldHits.h"
#include "engine/draw/WorldOrder.h"

#include <algorithm>
#include <set>

std::vector<Ref<Collider>> Physics::Within(Vector2 point, float radius, const Layers& layers) {
    std::vector<Ref<Collider>> found;
    for (Collider* collider : Collider::active) {
        const bool isOnLayer = layers.empty() || std::ranges::count(layers, collider->GetObject()->layer);
        if (isOnLayer && collider->DistanceTo(point) <= radius) found.push_back(collider);
    }
    return found;
}

Ref<Collider> Physics::At(Vector2 point, const Layers& layers) {
    std::vector<Ref<Collider>> candidates = Within(point, 0, layers);
    if (candidates.empty()) return nullptr;
    const auto depth = [](const Ref<Collider>& collider) { return collider->GetObject()->Position().z; };
    const Ref<Collider> nearest = std::ranges::min(candidates, {}, depth);
    const float smallestDepth = depth(nearest);
    std::erase_if(candidates, [&](const auto& collider) { return depth(collider) > smallestDepth; });
    if (candidates.size() == 1) return candidates.front();
    const WorldOrder drawingOrder; // takes time, since it sorts everything in the world
    return std::ranges::max(candidates, {}, [&](const Ref<Collider>& collider) {
        return drawingOrder.RankOf(*collider->GetObject());
    });
}

Ref<Collider> Physics::UnderScreen(Vector2 point, const Camera& camera, const Layers& layers,
                                   float maxDistance) {
    const Vector3 from = camera.ScreenToWorld(point);
    const Ref<Collider> nearest = At(from.Flat(), layers);
    if (!nearest) return nullptr;
    const float depth = nearest->GetObject()->Position().z - from.z;
    return depth <= maxDistance ? nearest : nullptr;
}

// Makes colliders touchable.
static const WorldHits colliderHits([](Vector2 worldPoint) {
    std::vector<Ref<Object>> objects;
    for (const auto& collider : Physics::Within(worldPoint, 0)) objects.push_back(collider->GetObject());
    return objects;
});

using LayerPairs = std::set<std::pair<std::string, std::string>>;

// Layers that pass through each other.
static LayerPairs& SeparateLayers() {
    struct Rules { // Single needs a type that nothing else uses
        LayerPairs separateLayers;
    };
    return Single<Rules>().separateLayers;
}

void Physics::SetCollide(const std::string& layer, const std::string& other, bool on) {
    ++ruleChanges; // so that World applies the new rule to colliders that already touch
    const auto pair = std::minmax(layer, other);
    if (on)
        SeparateLayers().erase(pair);
    else
        SeparateLayers().insert(pair);
}

bool Physics::DoCollide(const std::string& layer, const std::string& other) {
    return !SeparateLayers().contains(std::minmax(layer, other));
}

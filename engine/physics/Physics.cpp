#include "engine/physics/Physics.h"

#include "engine/base/Singletons.h"
#include "engine/draw/Camera.h"
#include "engine/draw/WorldHits.h"
#include "engine/draw/WorldOrder.h"

#include <algorithm>
#include <set>

std::vector<Ref<Collider>> Physics::Within(Vector2 point, float radius, const Layers& layers) {
    std::vector<Ref<Collider>> found;
    for (Collider* collider : Collider::active)
        if ((layers.empty() || std::ranges::count(layers, collider->GetObject()->layer)) &&
            collider->DistanceTo(point) <= radius)
            found.push_back(collider);
    return found;
}

Ref<Collider> Physics::At(Vector2 point, const Layers& layers) {
    auto all = Within(point, 0, layers);
    auto depth = [](const Ref<Collider>& collider) { return collider->GetObject()->Position().z; };
    float nearest = std::numeric_limits<float>::infinity();
    for (const auto& collider : all) nearest = std::min(nearest, depth(collider));
    std::erase_if(all, [&](const Ref<Collider>& collider) { return depth(collider) > nearest; });
    if (all.size() < 2) return all.empty() ? nullptr : all.front();
    const WorldOrder world;
    return std::ranges::max(all, {}, [&](const auto& one) { return world.RankOf(*one->GetObject()); });
}

Ref<Collider> Physics::UnderScreen(Vector2 point, const Camera& camera, const Layers& layers,
                                   float distance) {
    Vector3 from = camera.ScreenToWorld(point);
    Ref<Collider> first = At(from.Flat(), layers);
    return first && first->GetObject()->Position().z - from.z <= distance ? first : nullptr;
}

// Makes colliders touchable.
static const WorldHits touched([](Vector2 worldPoint) {
    std::vector<Ref<Object>> objects;
    for (const auto& collider : Physics::Within(worldPoint, 0)) objects.push_back(collider->GetObject());
    return objects;
});

using LayerPairs = std::set<std::pair<std::string, std::string>>;

static LayerPairs& Strangers() {
    struct Rules {
        LayerPairs strangers;
    };
    return Single<Rules>().strangers;
}

void Physics::SetCollide(const std::string& layer, const std::string& other, bool on) {
    ++ruleChanges;
    const auto pair = std::minmax(layer, other);
    if (on)
        Strangers().erase(pair);
    else
        Strangers().insert(pair);
}

bool Physics::DoCollide(const std::string& layer, const std::string& other) {
    return !Strangers().contains(std::minmax(layer, other));
}

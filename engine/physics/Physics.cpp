#include "engine/physics/Physics.h"

#include "engine/draw/Camera.h"
#include "engine/draw/WorldHits.h"
#include "engine/draw/WorldOrder.h"

#include <algorithm>

namespace {

struct Hit {
    Ref<Collider> collider;
    float depth;
    int rank = 0; // what is drawn on top has the highest
};

bool IsAmong(const std::string& layer, const Physics::Layers& layers) {
    return layers.empty() || std::ranges::find(layers, layer) != layers.end();
}

} // namespace

static std::vector<Hit> Hits(const std::vector<Collider*>& colliders, Vector2 point, float radius,
                             const Physics::Layers& layers) {
    std::vector<Hit> hits;
    for (Collider* collider : colliders)
        if (IsAmong(collider->GetObject()->layer, layers) && collider->DistanceTo(point) <= radius)
            hits.push_back({collider, collider->GetObject()->Position().z});
    if (hits.size() < 2) return hits;
    const WorldOrder world;
    for (Hit& hit : hits) hit.rank = world.RankOf(*hit.collider->GetObject());
    return hits;
}

std::vector<Ref<Collider>> Physics::Within(Vector2 point, float radius, const Layers& layers) {
    auto hits = Hits(Collider::active, point, radius, layers);
    std::ranges::sort(hits, {}, [](const Hit& hit) { return std::pair(hit.depth, -hit.rank); });
    std::vector<Ref<Collider>> colliders;
    for (const Hit& hit : hits) colliders.push_back(hit.collider);
    return colliders;
}

std::vector<Ref<Collider>> Physics::AllAt(Vector2 point, size_t most, const Layers& layers) {
    auto all = Within(point, 0, layers);
    all.resize(std::min(all.size(), most));
    return all;
}

Ref<Collider> Physics::At(Vector2 point, const Layers& layers) {
    auto all = Within(point, 0, layers);
    return all.empty() ? nullptr : all.front();
}

Ref<Collider> Physics::UnderScreen(Vector2 point, const Camera& camera, const Layers& layers,
                                   float distance) {
    Vector3 from = camera.ScreenToWorld(point);
    Ref<Collider> first = At(from.Flat(), layers);
    return first && first->GetObject()->Position().z - from.z <= distance ? first : nullptr;
}

static const WorldHits touched(&Physics::ObjectsAt);

std::vector<Ref<Object>> Physics::ObjectsAt(Vector2 worldPoint) {
    std::vector<Ref<Object>> objects;
    for (Collider* collider : Collider::active)
        if (collider->Contains(worldPoint)) objects.push_back(collider->GetObject());
    return objects;
}

#include "engine/draw/WorldHits.h"

#include "engine/draw/Camera.h"
#include "engine/draw/WorldOrder.h"

#include <algorithm>

std::vector<WorldHits::Hit> WorldHits::FindAll(const Camera& camera, Vector2 screenPoint) {
    const Vector2 point = camera.ScreenToWorld(screenPoint).Flat();
    std::vector<Hit> hits;
    for (const Renderer* renderer : Renderer::active)
        if (renderer->IsTouchedAt(point)) hits.push_back({renderer->GetObject(), renderer});
    for (const Find find : Finders())
        for (const Ref<Object>& object : find(point)) hits.push_back({object});
    std::erase_if(hits, [&](const Hit& hit) { return !camera.Shows(*hit.object); });
    return hits;
}

Ref<Object> WorldHits::Topmost(Vector2 screenPoint) {
    const auto cameras = Camera::OnScreen();
    for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) { // the last one draws on top
        const auto hits = FindAll(**camera, screenPoint);
        if (hits.empty()) continue;
        if (hits.size() == 1) return hits[0].object;
        const WorldOrder world;
        const auto rankOf = [&](const Hit& hit) {
            return hit.part ? world.RankOf(*hit.part) : world.RankOf(*hit.object);
        };
        return std::ranges::max(hits, {}, rankOf).object;
    }
    return nullptr;
}

bool WorldHits::IsOverPage(Vector2 screenPoint) {
    for (const Ref<Camera>& camera : Camera::OnScreen())
        for (const Hit& hit : FindAll(*camera, screenPoint))
            if (hit.part) return true;
    return false;
}

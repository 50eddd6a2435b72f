#include "engine/draw/WorldHits.h"

#include "engine/draw/Camera.h"
#include "engine/draw/WorldOrder.h"

#include <algorithm>

std::vector<WorldHits::Hit> WorldHits::Through(const Camera& camera, Vector2 screenPoint) {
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
    for (size_t i = cameras.size(); i-- > 0;) {
        const auto hits = Through(*cameras[i], screenPoint);
        if (hits.size() == 1) return hits[0].object;
        if (hits.empty()) continue;
        const WorldOrder world;
        return std::ranges::max(hits, {}, [&](const Hit& hit) {
                   return hit.part ? world.RankOf(*hit.part) : world.RankOf(*hit.object);
               }).object;
    }
    return nullptr;
}

bool WorldHits::IsOverPage(Vector2 screenPoint) {
    return std::ranges::any_of(Camera::OnScreen(), [&](const Ref<Camera>& camera) {
        return std::ranges::any_of(Through(*camera, screenPoint), &Hit::part);
    });
}

#include "engine/draw/TrailRenderer.h"

COMPONENT(TrailRenderer)

void TrailRenderer::Fields(Archive& archive) {
    LineRenderer::Fields(archive);
    EACH_FIELD(archive, life);
}

void TrailRenderer::Enabled() {
    LineRenderer::Enabled();
    Clear();
}

void TrailRenderer::Clear() {
    points.clear();
    ages.clear();
}

void TrailRenderer::Advance(float seconds) {
    const Vector2 position = GetObject()->Position().Flat();
    if (points.empty() || points.back() != position) {
        points.push_back(position);
        ages.push_back(0);
    }
    for (float& age : ages) age += seconds;
    const auto firstVisible = std::ranges::find_if(ages, [&](float age) { return age < life; });
    const auto expired = firstVisible - ages.begin();
    points.erase(points.begin(), points.begin() + expired);
    ages.erase(ages.begin(), ages.begin() + expired);
}

void TrailRenderer::Draw(Painter& painter) {
    if (points.size() > 1) LineRenderer::Draw(painter); // a single point would draw a dot
}

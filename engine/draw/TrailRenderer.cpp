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
    const Vector2 here = GetObject()->Position().Flat();
    if (points.empty() || points.back() != here) {
        points.push_back(here);
        ages.push_back(0);
    }
    for (float& age : ages) age += seconds;
    const auto gone = std::ranges::find_if(ages, [&](float age) { return age < life; }) - ages.begin();
    points.erase(points.begin(), points.begin() + gone);
    ages.erase(ages.begin(), ages.begin() + gone);
}

void TrailRenderer::Draw(Painter& painter) {
    if (points.size() > 1) LineRenderer::Draw(painter); // a single point would draw a dot
}

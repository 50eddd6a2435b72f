#include "engine/draw/Renderer.h"
#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/draw/WorldOrder.h"

#include <algorithm>

const StepHook Renderer::advance(Step::Motion, &Renderer::AdvanceAll);

void Renderer::AdvanceAll() {
    for (Renderer* renderer : active) renderer->Advance(float(Clock::FrameLength()));
}

void Renderer::Fields(Archive& archive) {
    EACH_FIELD(archive, color, sortingLayer, order, insideMask, outsideMask);
}

void Renderer::Enabled() { active.push_back(this); }

void Renderer::Disabled() { std::erase(active, this); }

void Renderer::Compose(WorldOrder& worldOrder) { worldOrder.Add(*this); }

Affine Renderer::ToWorld() const { return GetObject()->ToWorld() * Affine::Scale({1, -1}); }

Rect Renderer::Bounds() const { return ToWorld().Bounds(OwnBounds()); }

Rect Renderer::BoundsBelow(const Object& object) {
    Rect bounds;
    for (const auto& renderer : object.GetAllBelow<Renderer>()) bounds = bounds.Union(renderer->Bounds());
    return bounds;
}

bool Renderer::IsSeen() const {
    return IsActive() &&
           std::ranges::any_of(Camera::active, [&](const Camera* camera) { return camera->Sees(*this); });
}

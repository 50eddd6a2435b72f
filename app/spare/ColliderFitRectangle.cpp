// ColliderFitRectangle: sizes its object's BoxCollider to match its rectangle, once that has been laid out.

#include "engine/canvas/CanvasRect.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Script.h"

class ColliderFitRectangle : public Script {
    void Started() override { Start(Fit()); }
    Routine Fit();
};
COMPONENT(ColliderFitRectangle)

Routine ColliderFitRectangle::Fit() {
    co_await NextFrame();
    auto collider = GetObject()->Get<BoxCollider>();
    auto rect = GetObject()->Get<CanvasRect>();
    if (!collider || !rect) co_return;
    collider->offset = {};
    collider->size = rect->Size();
}

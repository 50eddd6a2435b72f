// DropShadowPositionAdjuster: keeps a shadow directly below its parent, however the parent is rotated.

#include "engine/base/Log.h"
#include "engine/scene/Script.h"

class DropShadowPositionAdjuster : public Script {
    void Created() override;
    void LateFrame() override;

    float distance = 0; // measured at the start
};
COMPONENT(DropShadowPositionAdjuster)

void DropShadowPositionAdjuster::Created() {
    if (const auto parent = GetObject()->Parent())
        distance = (GetObject()->Position() - parent->Position()).Length();
    else
        Log::Error("The shadow '{}' has no parent", GetObject()->name);
}

void DropShadowPositionAdjuster::LateFrame() {
    if (const auto parent = GetObject()->Parent())
        GetObject()->SetPosition(parent->Position() - Vector3{0, distance, 0});
}

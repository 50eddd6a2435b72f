// DropShadowPositionAdjuster: keeps a shadow straight below its parent, however that turns.

#include "engine/base/Log.h"
#include "engine/scene/Script.h"

class DropShadowPositionAdjuster : public Script {
    void Created() override;
    void LateFrame() override;

    float distance = 0; // as it was in the beginning
};
COMPONENT(DropShadowPositionAdjuster)

void DropShadowPositionAdjuster::Created() {
    if (const auto parent = GetObject()->Parent())
        distance = (GetObject()->Position() - parent->Position()).Length();
    else
        Log::Error("The shadow '{}' lies below nothing", GetObject()->name);
}

void DropShadowPositionAdjuster::LateFrame() {
    if (const auto parent = GetObject()->Parent())
        GetObject()->SetPosition(parent->Position() - Vector3{0, distance, 0});
}

#include "app/qvui/DropShadowPositionAdjuster.h"

#include "engine/base/Log.h"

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

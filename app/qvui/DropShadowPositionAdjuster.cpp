#include "app/qvui/DropShadowPositionAdjuster.h"

COMPONENT(DropShadowPositionAdjuster)

void DropShadowPositionAdjuster::Created() {
    distance = (GetObject()->Position() - GetObject()->Parent()->Position()).Length();
}

void DropShadowPositionAdjuster::LateFrame() {
    GetObject()->SetPosition(GetObject()->Parent()->Position() - Vector3{0, distance, 0});
}

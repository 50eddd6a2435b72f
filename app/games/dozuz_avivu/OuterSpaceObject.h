// OuterSpaceObject: something that drifts by among the stars. It comes from far away, hovers beside the
// letters, and rushes past when the ship leaves for the next ones.
#pragma once

#include "engine/scene/Script.h"

// The way of one: from where it is small to where it hovers, and out of sight.
class ObjectTravelLine : public Script {
public:
    Vector2 startPt, midPt, endPt; // in the world
    float startScaleFactor = 1;    // how large it is while it hovers
    void Fields(Archive& archive) override;
};

class OuterSpaceObject : public Script {
public:
    void Setup(Ref<ObjectTravelLine> lineToTravel);
    void MoveAlongLine(); // to its end, where it is gone

    void Fields(Archive& archive) override;

private:
    void Frame() override;
    void Bob();

    float speed = 0.5f;       // the share of its way that it goes in a second
    Ref<Object> encaseObject; // bobs up and down
    Ref<ObjectTravelLine> line;
    Vector2 destPoint;
    bool isMovingToPoint = false, isLeaving = false;
};

// OuterSpaceObject: something that drifts among the stars. It comes from far away, hovers beside the letters,
// and rushes past when the ship leaves for the next ones.
#pragma once

#include "engine/scene/Script.h"

// An object's path: from far away, where it looks small, to where it hovers, and then out of sight.
class ObjectTravelLine : public Script {
public:
    Vector2 startPt, midPt, endPt; // in world coordinates
    float startScaleFactor = 1;    // the scale that an object has grown to when it reaches midPt
    void Fields(Archive& archive) override;
};

class OuterSpaceObject : public Script {
public:
    void Setup(Ref<ObjectTravelLine> lineToTravel); // the object flies to midPt and hovers there
    void MoveAlongLine();                           // the object flies on to endPt, where it's destroyed

    void Fields(Archive& archive) override;

private:
    void Frame() override;
    void Bob();

    float speed = 0.5f;       // how fast the object flies; see SmoothingFactor
    Ref<Object> encaseObject; // bobs up and down
    Ref<ObjectTravelLine> travelLine;
    Vector2 destPoint;
    bool isMovingToPoint = false, isLeaving = false;
};

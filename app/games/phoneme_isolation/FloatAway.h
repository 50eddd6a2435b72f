// FloatAway: moves things off the screen at the end of a party: upwards, or downwards if they're below the
// middle.
#pragma once

#include "engine/motion/ObjectTweens.h"
#include "engine/scene/Object.h"

inline Tween FloatAway(const Ref<Object>& thing, float distance, double seconds) {
    const float height = thing->localPosition.y;
    const float endHeight = height < 0 ? height - distance : height + distance;
    return ObjectTweens::LocalPosition(thing, &Vector3::y, endHeight, seconds);
}

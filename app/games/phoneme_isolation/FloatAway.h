// FloatAway: moves things off the screen at the end of a party: upwards, or downwards if they're below the
// middle.
#pragma once

#include "engine/motion/ObjectTweens.h"
#include "engine/scene/Object.h"

inline Tween FloatAway(const Ref<Object>& object, float distance, double seconds) {
    const float height = object->localPosition.y;
    const float endHeight = height < 0 ? height - distance : height + distance;
    return ObjectTweens::LocalPosition(object, &Vector3::y, endHeight, seconds);
}

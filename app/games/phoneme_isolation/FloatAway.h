// FloatAway: how the things of a party leave at its end: upwards, or downwards if they lie below the middle.
#pragma once

#include "engine/motion/ObjectTweens.h"
#include "engine/scene/Object.h"

inline Tween FloatAway(const Ref<Object>& thing, float distance, double seconds) {
    const float height = thing->localPosition.y;
    return ObjectTweens::LocalPosition(thing, &Vector3::y, height + (height < 0 ? -distance : distance),
                                       seconds);
}

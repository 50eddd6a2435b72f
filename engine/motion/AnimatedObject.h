// AnimatedObject: an object whose values clips move.
#pragma once

#include "engine/motion/Animation.h"
#include "engine/scene/Object.h"

class CanvasGroup;
class CanvasRect;
class Renderer;

struct AnimatedObject {
    Ref<Object> object; // none if it wasn't found: then nothing happens
    Ref<Renderer> renderer;
    Ref<CanvasGroup> group; // fades in the renderer's place, with all below it
    Ref<CanvasRect> rect;   // its place counts from its anchors

    AnimatedObject() = default;
    explicit AnimatedObject(const Ref<Object>& animated);

    float Read(AnimatedValue value) const;
    void Write(AnimatedValue value, float number) const;
};

// AnimatedObject: an object whose values are animated by clips.
#pragma once

#include "engine/motion/Animation.h"
#include "engine/scene/Object.h"

class CanvasGroup;
class CanvasRect;
class Renderer;

struct AnimatedObject {
    Ref<Object> object; // null if it wasn't found, in which case nothing happens
    Ref<Renderer> renderer;
    Ref<CanvasGroup> group; // if set, it fades instead of the renderer, with everything below it
    Ref<CanvasRect> rect;   // if set, positions are relative to its anchors

    AnimatedObject() = default;
    explicit AnimatedObject(const Ref<Object>& animated);

    float Read(AnimatedValue value) const;
    void Write(AnimatedValue value, float number) const;

private:
    Vector2 Position() const;
    void SetPosition(Vector2 position) const;
};

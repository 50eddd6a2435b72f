#include "engine/canvas/Canvas.h"

#include "engine/draw/Camera.h"

COMPONENT(Canvas)

Vector2 Canvas::Size() const {
    Ref<Camera> camera = Camera::Main();
    if (size != Vector2{} || !camera) return size;
    return Vector2{camera->Aspect(), 1} * (2 * camera->halfHeight);
}

void Canvas::Fields(Archive& archive) {
    archive("sortingLayer", sortingLayer);
    archive("order", order);
    archive("size", size);
}

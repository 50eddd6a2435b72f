#include "engine/motion/AnimatedObject.h"

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/draw/Renderer.h"

AnimatedObject::AnimatedObject(const Ref<Object>& animated) : object(animated) {
    if (!object) return;
    renderer = object->Get<Renderer>();
    group = object->Get<CanvasGroup>();
    rect = object->Get<CanvasRect>();
}

Vector2 AnimatedObject::Position() const {
    return rect ? rect->AnchoredPosition() : object->localPosition.Flat();
}

void AnimatedObject::SetPosition(Vector2 position) const {
    if (rect)
        rect->SetAnchoredPosition(position);
    else
        object->localPosition = {position, object->localPosition.z};
}

float AnimatedObject::Read(AnimatedValue value) const {
    if (!object) return 0;
    const Color color = renderer ? renderer->color : Color::White();
    switch (value) {
    case AnimatedValue::PositionX:
        return Position().x;
    case AnimatedValue::PositionY:
        return Position().y;
    case AnimatedValue::PositionZ:
        return object->localPosition.z;
    case AnimatedValue::Rotation:
        return object->LocalRotation();
    case AnimatedValue::Scale:
    case AnimatedValue::ScaleX:
        return object->localScale.x;
    case AnimatedValue::ScaleY:
        return object->localScale.y;
    case AnimatedValue::Alpha:
        return group ? group->alpha : color.a;
    case AnimatedValue::Red:
        return color.r;
    case AnimatedValue::Green:
        return color.g;
    case AnimatedValue::Blue:
        return color.b;
    case AnimatedValue::Active:
        return object->IsActiveSelf();
    }
    return 0;
}

void AnimatedObject::Write(AnimatedValue value, float number) const {
    if (!object) return;
    switch (value) {
    case AnimatedValue::PositionX:
        SetPosition({number, Position().y});
        break;
    case AnimatedValue::PositionY:
        SetPosition({Position().x, number});
        break;
    case AnimatedValue::PositionZ:
        object->localPosition.z = number;
        break;
    case AnimatedValue::Rotation:
        object->SetLocalRotation(number);
        break;
    case AnimatedValue::Scale:
        object->localScale = {number, number, object->localScale.z};
        break;
    case AnimatedValue::ScaleX:
        object->localScale.x = number;
        break;
    case AnimatedValue::ScaleY:
        object->localScale.y = number;
        break;
    case AnimatedValue::Alpha:
        if (group)
            group->alpha = number;
        else if (renderer)
            renderer->color.a = number;
        break;
    case AnimatedValue::Red:
        if (renderer) renderer->color.r = number;
        break;
    case AnimatedValue::Green:
        if (renderer) renderer->color.g = number;
        break;
    case AnimatedValue::Blue:
        if (renderer) renderer->color.b = number;
        break;
    case AnimatedValue::Active:
        object->SetActive(number >= 0.5f);
        break;
    }
}

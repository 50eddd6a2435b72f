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

float AnimatedObject::Read(AnimatedValue value) const {
    if (!object) return 0;
    const Vector2 place = rect ? rect->AnchoredPosition() : object->localPosition.Flat();
    Color color = renderer ? renderer->color : Color::White();
    switch (value) {
    case AnimatedValue::PositionX:
        return place.x;
    case AnimatedValue::PositionY:
        return place.y;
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
    auto move = [&](float Vector2::* axis) {
        Vector2 place = rect ? rect->AnchoredPosition() : object->localPosition.Flat();
        place.*axis = number;
        if (rect)
            rect->SetAnchoredPosition(place);
        else
            object->localPosition = {place, object->localPosition.z};
    };
    auto paint = [&](float Color::* channel) {
        if (renderer) renderer->color.*channel = number;
    };
    switch (value) {
    case AnimatedValue::PositionX:
        move(&Vector2::x);
        break;
    case AnimatedValue::PositionY:
        move(&Vector2::y);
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
        else
            paint(&Color::a);
        break;
    case AnimatedValue::Red:
        paint(&Color::r);
        break;
    case AnimatedValue::Green:
        paint(&Color::g);
        break;
    case AnimatedValue::Blue:
        paint(&Color::b);
        break;
    case AnimatedValue::Active:
        object->SetActive(number >= 0.5f);
        break;
    }
}

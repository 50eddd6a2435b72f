// Tweens owned by whatever they change: Tweens::Stop(*renderer) stops its Fade, Stop(*object) its Scale.
#pragma once

#include "engine/motion/Tween.h"

class CanvasGroup;
class Object;
class Renderer;
class SoundSource;

class ObjectTweens {
public:
    static Tween Position(Ref<Object> object, Vector3 end, double seconds);
    static Tween LocalPosition(Ref<Object> object, Vector3 end, double seconds);
    // Along one axis only: Position(stone, &Vector3::y, 2, 0.5)
    static Tween Position(Ref<Object> object, float Vector3::*axis, float end, double seconds);
    static Tween LocalPosition(Ref<Object> object, float Vector3::*axis, float end, double seconds);
    // Rotates the shorter way around, in degrees about z.
    static Tween Rotation(Ref<Object> object, float end, double seconds);
    static Tween LocalRotation(Ref<Object> object, float end, double seconds);
    static Tween Scale(Ref<Object> object, Vector3 end, double seconds);

    static Tween PunchRotation(Ref<Object> object, float degrees, double seconds);
    static Tween PunchScale(Ref<Object> object, Vector3 amount, double seconds);

    static Tween Fade(Ref<Renderer> renderer, float alpha, double seconds);
    static Tween Fade(Ref<CanvasGroup> group, float alpha, double seconds);
    static Tween Tint(Ref<Renderer> renderer, Color color, double seconds);
    static Tween Volume(Ref<SoundSource> source, float volume, double seconds);
};

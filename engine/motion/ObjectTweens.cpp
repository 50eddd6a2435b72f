#include "engine/motion/ObjectTweens.h"

#include "engine/canvas/CanvasGroup.h"
#include "engine/draw/Renderer.h"
#include "engine/sound/SoundSource.h"

namespace {
template <class T> struct Value {
    T (*get)(const Object&);
    void (*set)(Object&, T);
};
constexpr Value<Vector3> WorldPosition{[](const Object& o) { return o.Position(); },
                                       [](Object& o, Vector3 position) { o.SetPosition(position); }};
constexpr Value<Vector3> OwnPosition{[](const Object& o) { return o.localPosition; },
                                     [](Object& o, Vector3 position) { o.localPosition = position; }};
constexpr Value<Vector3> OwnScale{[](const Object& o) { return o.localScale; },
                                  [](Object& o, Vector3 scale) { o.localScale = scale; }};
constexpr Value<float> WorldRotation{[](const Object& o) { return o.Rotation(); },
                                     [](Object& o, float degrees) { o.SetRotation(degrees); }};
constexpr Value<float> OwnRotation{[](const Object& o) { return o.LocalRotation(); },
                                   [](Object& o, float degrees) { o.SetLocalRotation(degrees); }};

// The object may be destroyed before the tween ends, if the tween has a different owner.
template <class T> auto Getter(const Ref<Object>& object, const Value<T>& value) {
    return [object, &value] { return object ? value.get(*object) : T(); };
}
template <class T> auto Setter(const Ref<Object>& object, const Value<T>& value) {
    return [object, &value](T to) {
        if (object) value.set(*object, to);
    };
}

template <class T> Tween To(const Ref<Object>& object, const Value<T>& value, T end, double seconds) {
    return Tweens::To(Getter(object, value), Setter(object, value), end, seconds).SetOwner(*object);
}
Tween Turn(const Ref<Object>& object, const Value<float>& value, float end, double seconds) {
    return Tweens::Turn(Getter(object, value), Setter(object, value), end, seconds).SetOwner(*object);
}
template <class T> Tween Punch(const Ref<Object>& object, const Value<T>& value, T by, double seconds) {
    return Tweens::Punch(Getter(object, value), Setter(object, value), by, seconds).SetOwner(*object);
}
Tween AlongAxis(const Ref<Object>& object, const Value<Vector3>& value, float Vector3::*axis, float end,
                double seconds) {
    const auto get = Getter(object, value);
    const auto set = Setter(object, value);
    const auto getNumber = [=] { return get().*axis; };
    const auto setNumber = [=](float number) {
        Vector3 changed = get();
        changed.*axis = number;
        set(changed);
    };
    return Tweens::To(getNumber, setNumber, end, seconds).SetOwner(*object);
}
// Changes the member that `memberOf` returns a reference to.
template <class C, class M, class T>
Tween ToMember(const Ref<C>& component, M memberOf, T end, double seconds) {
    const auto get = [=] { return component ? memberOf(*component) : T(); };
    const auto set = [=](T value) {
        if (component) memberOf(*component) = value;
    };
    return Tweens::To(get, set, end, seconds).SetOwner(*component);
}
} // namespace

Tween ObjectTweens::Position(Ref<Object> object, Vector3 end, double seconds) {
    return To(object, WorldPosition, end, seconds);
}
Tween ObjectTweens::LocalPosition(Ref<Object> object, Vector3 end, double seconds) {
    return To(object, OwnPosition, end, seconds);
}
Tween ObjectTweens::Position(Ref<Object> object, float Vector3::*axis, float end, double seconds) {
    return AlongAxis(object, WorldPosition, axis, end, seconds);
}
Tween ObjectTweens::LocalPosition(Ref<Object> object, float Vector3::*axis, float end, double seconds) {
    return AlongAxis(object, OwnPosition, axis, end, seconds);
}
Tween ObjectTweens::Rotation(Ref<Object> object, float end, double seconds) {
    return Turn(object, WorldRotation, end, seconds);
}
Tween ObjectTweens::LocalRotation(Ref<Object> object, float end, double seconds) {
    return Turn(object, OwnRotation, end, seconds);
}
Tween ObjectTweens::Scale(Ref<Object> object, Vector3 end, double seconds) {
    return To(object, OwnScale, end, seconds);
}
Tween ObjectTweens::PunchRotation(Ref<Object> object, float degrees, double seconds) {
    return Punch(object, OwnRotation, degrees, seconds);
}
Tween ObjectTweens::PunchScale(Ref<Object> object, Vector3 amount, double seconds) {
    return Punch(object, OwnScale, amount, seconds);
}

Tween ObjectTweens::Fade(Ref<Renderer> renderer, float alpha, double seconds) {
    const auto alphaOf = [](Renderer& r) -> float& { return r.color.a; };
    return ToMember(renderer, alphaOf, alpha, seconds);
}
Tween ObjectTweens::Fade(Ref<CanvasGroup> group, float alpha, double seconds) {
    const auto alphaOf = [](CanvasGroup& g) -> float& { return g.alpha; };
    return ToMember(group, alphaOf, alpha, seconds);
}
Tween ObjectTweens::Tint(Ref<Renderer> renderer, Color color, double seconds) {
    const auto colorOf = [](Renderer& r) -> Color& { return r.color; };
    return ToMember(renderer, colorOf, color, seconds);
}
Tween ObjectTweens::Volume(Ref<SoundSource> source, float volume, double seconds) {
    const auto volumeOf = [](SoundSource& s) -> float& { return s.volume; };
    return ToMember(source, volumeOf, volume, seconds);
}

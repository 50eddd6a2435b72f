#include "app/games/word_building/TappableProps.h"

#include "engine/motion/ObjectTweens.h"

COMPONENT(AsteroidsTappable)
COMPONENT(LeavesTappable)
COMPONENT(TreeTappable)
COMPONENT(StonesTappable)
COMPONENT(SunTappable)

// Calls pose with the elapsed fraction of the time, from 0 to 1.
static Tween Evenly(double seconds, std::function<void(float)> pose) {
    return Tweens::Between(0.f, 1, std::move(pose), seconds).SetEase(Ease::Linear);
}

Tween AsteroidsTappable::PlayTapAnimation() {
    constexpr float revolutions = 2;
    return Evenly(1.5, [this](float t) {
        const float angle = 2 * Pi * revolutions * t;
        const float radius = std::sin(Pi * t); // grows from 0, then shrinks again
        GetObject()->localPosition = initialPosition + Vector3(std::cos(angle), std::sin(angle)) * radius;
    });
}

Tween LeavesTappable::PlayTapAnimation() {
    constexpr float strength = 15, vibrato = 8;
    return Evenly(0.6, [this](float t) {
        GetObject()->SetLocalRotation(initialRotation + (1 - t) * strength * std::sin(vibrato * Pi * t));
    });
}

Tween TreeTappable::PlayTapAnimation() {
    constexpr float strength = 0.125f, vibrato = 30;
    return Evenly(0.3, [this](float t) {
        GetObject()->localPosition.x = initialPosition.x + (1 - t) * strength * std::sin(vibrato * Pi * t);
    });
}

void StonesTappable::Fields(Archive& archive) {
    TappableBase::Fields(archive);
    EACH_FIELD(archive, scale);
}

Tween StonesTappable::PlayTapAnimation() {
    const auto object = GetObject();
    Sequence sequence;
    const auto addStep = [&](Vector2 stretch, float height, double seconds, Ease ease) {
        const Vector3 endScale = initialScale * Vector3(1 + stretch.x * scale, 1 + stretch.y * scale, 1);
        const Vector3 endPosition = initialPosition + Vector3(0, height);
        sequence.Then(ObjectTweens::Scale(object, endScale, seconds).SetEase(ease));
        sequence.With(ObjectTweens::LocalPosition(object, endPosition, seconds).SetEase(ease));
    };
    addStep({0.05f, -0.1f}, -0.05f, 0.075, Ease::OutQuad);
    addStep({-0.05f, 0.1f}, 0.08f, 0.125, Ease::OutQuad);
    addStep({0, 0}, 0, 0.25, Ease::OutElastic);
    return sequence;
}

void SunTappable::Fields(Archive& archive) {
    TappableBase::Fields(archive);
    EACH_FIELD(archive, spriteRenderer, alternateSprite);
}

void SunTappable::SaveInitialState() {
    TappableBase::SaveInitialState();
    initialSprite = spriteRenderer->sprite;
}

void SunTappable::RestoreInitialState() {
    TappableBase::RestoreInitialState();
    spriteRenderer->sprite = initialSprite;
}

Tween SunTappable::PlayTapAnimation() {
    spriteRenderer->sprite = alternateSprite;
    Sequence sequence;
    const auto addStep = [&](float height, double seconds) {
        const float endY = initialPosition.y + height;
        sequence.Then(
            ObjectTweens::LocalPosition(GetObject(), &Vector3::y, endY, seconds).SetEase(Ease::InOutQuad));
    };
    addStep(0.4f, 0.15);
    addStep(-0.4f, 0.25);
    addStep(0.3f, 0.15);
    addStep(-0.3f, 0.2);
    addStep(0, 0.1);
    return sequence;
}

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
        const float angle = 2 * Pi * revolutions * t, radius = std::sin(Pi * t);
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
    auto object = GetObject();
    Sequence springing;
    auto add = [&](Vector2 stretch, float height, double seconds, Ease ease) {
        const Vector3 size{1 + stretch.x * scale, 1 + stretch.y * scale, 1};
        springing.Then(ObjectTweens::Scale(object, initialScale * size, seconds).SetEase(ease))
            .With(ObjectTweens::LocalPosition(object, initialPosition + Vector3(0, height), seconds)
                      .SetEase(ease));
    };
    add({0.05f, -0.1f}, -0.05f, 0.075, Ease::OutQuad);
    add({-0.05f, 0.1f}, 0.08f, 0.125, Ease::OutQuad);
    add({0, 0}, 0, 0.25, Ease::OutElastic);
    return springing;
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
    Sequence bobbing;
    for (auto& [height, seconds] :
         {std::pair(0.4f, 0.15), {-0.4f, 0.25}, {0.3f, 0.15}, {-0.3f, 0.2}, {0.f, 0.1}})
        bobbing.Then(
            ObjectTweens::LocalPosition(GetObject(), &Vector3::y, initialPosition.y + height, seconds)
                .SetEase(Ease::InOutQuad));
    return bobbing;
}

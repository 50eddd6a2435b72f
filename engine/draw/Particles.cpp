#include "engine/draw/Particles.h"
#include "engine/base/Maths.h"
#include "engine/base/Random.h"
#include "engine/draw/Painter.h"

namespace {

float Pick(Vector2 between) { return Random::Range(between.x, between.y); }

template <class T> size_t PickIndex(const std::vector<T>& list) {
    return list.empty() ? 0 : size_t(Random::Range(0, int(list.size())));
}

} // namespace

DATA_ASSET(ParticleEffect)

void Particles::Fields(Archive& archive) {
    Asset<ParticleEffect> shared;
    if (!archive.IsReading()) shared = std::make_shared<ParticleEffect>(effect);
    archive("effect", shared);
    if (shared) effect = *shared;
}

void Particles::Play() {
    isEmitting = isBurstDue = true;
    time = 0;
}

void Particles::Stop() {
    Burst(0);
    isEmitting = false;
}

void Particles::Burst(float age) {
    if (!std::exchange(isBurstDue, false)) return;
    for (int i = 0; i < effect.burst; i++) Emit(age);
}

void Particles::Emit(float age) {
    Vector2 half = effect.area / 2;
    float speed = Pick(effect.speed);
    Particle particle{
        .position = {Random::Range(-half.x, half.x), Random::Range(-half.y, half.y)},
        .velocity = Affine::Turn(Pick(effect.direction)).right * speed,
        .age = 0,
        .life = Pick(effect.life),
        .size = Pick(effect.size),
        .angle = effect.spin != Vector2{} ? Random::Range(0.f, 360.f) : 0,
        .spin = Pick(effect.spin),
        .flutter = Pick(effect.flutter),
        .color = effect.colors.empty() ? Color::White() : effect.colors[PickIndex(effect.colors)],
        .picture = PickIndex(effect.pictures),
    };
    Move(particle, age);
    particles.push_back(particle);
}

void Particles::Move(Particle& particle, float seconds) const {
    particle.age += seconds;
    particle.angle += particle.spin * seconds;
    particle.velocity = particle.velocity * std::exp(-effect.drag * seconds);
    particle.velocity.y += effect.gravity * seconds;
    particle.position += particle.velocity * seconds;
}

void Particles::Advance(float seconds) {
    for (Particle& particle : particles) Move(particle, seconds);
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.life; });
    while (isEmitting && seconds > 0) {
        Burst(seconds);
        float step = std::min(seconds, effect.duration - time);
        seconds -= step;
        time += step;
        due += effect.rate * step;
        while (due >= 1) Emit(seconds + --due / effect.rate);
        if (time < effect.duration) return;
        isEmitting = false;
        if (effect.loops && effect.duration > 0) Play();
    }
}

void Particles::Draw(Painter& painter) const {
    for (const Particle& particle : particles) {
        float lived = particle.age / particle.life;
        float height = particle.size * (1 + (effect.endSize - 1) * lived);
        float alpha = effect.fade > 0 ? std::min((1 - lived) / effect.fade, 1.f) : 1;
        float turned = std::cos(particle.flutter * particle.age * 2 * std::numbers::pi_v<float>);
        const float angle = effect.pointsAhead ? SignedAngle({1, 0}, particle.velocity) : particle.angle;
        painter.PushTransform(Affine::Move(particle.position) * Affine::Turn(angle) *
                              Affine::Scale({turned, 1}));
        Box box{.rect = {-height / 2, -height / 2, height, height}};
        Sprite sprite;
        if (particle.picture < effect.pictures.size()) {
            sprite = Sprite(effect.pictures[particle.picture].Shared());
            box.rect.width = height * sprite.area.width / sprite.area.height;
            box.rect.x = -box.rect.width / 2;
            box.picture = &sprite;
            box.tint = particle.color.WithAlpha(particle.color.a * alpha);
        } else {
            box.radii = {height, height, height, height};
            box.color = particle.color.WithAlpha(particle.color.a * alpha);
        }
        painter.Draw(box);
        painter.PopTransform();
    }
}

Rect Particles::Bounds() const {
    Rect bounds;
    for (const Particle& particle : particles) {
        float reach = particle.size * std::max(effect.endSize, 1.f);
        Rect own{particle.position.x - reach, particle.position.y - reach, 2 * reach, 2 * reach};
        bounds = bounds.Union(own);
    }
    return bounds;
}

#include "engine/draw/Particles.h"
#include "engine/base/Maths.h"
#include "engine/base/Random.h"
#include "engine/draw/Painter.h"

namespace {

float Pick(Vector2 between) { return Random::Range(between.x, between.y); }

template <class T> size_t PickIndex(const std::vector<T>& list) {
    return list.empty() ? 0 : size_t(Random::Range(0, int(list.size())));
}

// Draws a picture, or a dot if it's null, centered on the origin.
void DrawParticle(Painter& painter, const Asset<Picture>* picture, float height, Color color) {
    if (!picture) {
        painter.Draw(Box{.rect = {-height / 2, -height / 2, height, height},
                         .radii = {height, height, height, height},
                         .color = color});
        return;
    }
    const Sprite sprite(picture->Shared());
    const float width = height * sprite.area.width / sprite.area.height;
    painter.Draw(Box{.rect = {-width / 2, -height / 2, width, height}, .picture = &sprite, .tint = color});
}

} // namespace

DATA_ASSET(ParticleEffect)

// In files, several components can name the same effect. Each gets its own copy, which scripts can change.
void Particles::Fields(Archive& archive) {
    Asset<ParticleEffect> shared;
    // When an object is copied at run time, the copy gets the effect with all changes.
    if (!archive.IsReading()) shared = std::make_shared<ParticleEffect>(effect);
    archive("effect", shared);
    if (archive.IsReading() && shared) effect = *shared;
}

void Particles::Play() {
    isEmitting = true;
    isBurstDue = true;
    time = 0;
}

void Particles::Stop() {
    BurstIfDue(0); // the burst is still due if no Advance has followed Play
    isEmitting = false;
}

void Particles::BurstIfDue(float secondsAgo) {
    if (!isBurstDue) return;
    isBurstDue = false;
    for (int i = 0; i < effect.burst; i++) Emit(secondsAgo);
}

void Particles::Emit(float secondsAgo) {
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
    Move(particle, secondsAgo); // the particle has been flying since it appeared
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

    // Particles appear at any moment of the frame. If the effect starts over during the frame, each round
    // is a step of its own. `secondsLeft` is the time until the end of the frame.
    float secondsLeft = seconds;
    while (isEmitting && secondsLeft > 0) {
        BurstIfDue(secondsLeft);
        const float step = std::min(secondsLeft, effect.duration - time);
        secondsLeft -= step;
        time += step;
        EmitSteadily(step, secondsLeft);
        const bool isRoundOver = time >= effect.duration;
        if (!isRoundOver) return;
        const bool startsOver = effect.loops && effect.duration > 0;
        isEmitting = false;
        if (startsOver) Play(); // begins the next round
    }
}

// Adds the particles that appear one by one during a step, which ended `secondsSinceStep` ago.
void Particles::EmitSteadily(float step, float secondsSinceStep) {
    nextParticleProgress += effect.rate * step;
    while (nextParticleProgress >= 1) {
        nextParticleProgress--;
        // The remaining progress was made between this particle's appearance and the end of the step.
        const float ageAtStepEnd = nextParticleProgress / effect.rate;
        Emit(secondsSinceStep + ageAtStepEnd);
    }
}

void Particles::Draw(Painter& painter) const {
    for (const Particle& particle : particles) {
        const float shareOfLife = particle.age / particle.life;
        const float height = particle.size * (1 + (effect.endSize - 1) * shareOfLife);
        // A particle stays opaque until the last part of its life.
        const float alpha = effect.fade > 0 ? std::min((1 - shareOfLife) / effect.fade, 1.f) : 1;
        const Color color = particle.color.WithAlpha(particle.color.a * alpha);
        // A particle looks narrower while it turns over. A negative width shows it from behind.
        const float flip = std::cos(particle.flutter * particle.age * 2 * std::numbers::pi_v<float>);
        const float angle = effect.pointsAhead ? SignedAngle({1, 0}, particle.velocity) : particle.angle;
        painter.PushTransform(Affine::Move(particle.position) * Affine::Turn(angle) *
                              Affine::Scale({flip, 1}));
        const bool hasPicture = particle.picture < effect.pictures.size();
        DrawParticle(painter, hasPicture ? &effect.pictures[particle.picture] : nullptr, height, color);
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

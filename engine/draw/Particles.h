// Many small pictures that fly apart: confetti, stars, bubbles.
#pragma once

#include "engine/assets/DataAsset.h"
#include "engine/draw/Picture.h"

class Painter;

// Pairs are a minimum and a maximum; each particle gets a random value in between. Lengths are in the units
// of the page or world that shows the effect, with y down.
class ParticleEffect : public DataAsset {
public:
    std::vector<Asset<Picture>> pictures; // each particle gets a random one; dots if there are none
    std::vector<Color> colors;            // each particle gets a random one
    float duration = 1;                   // how long it emits particles, in seconds
    bool loops = false;
    int burst = 0;             // how many appear at once when it starts or loops
    float rate = 0;            // new particles per second
    Vector2 area;              // where particles start, centered on the origin
    Vector2 direction{0, 360}; // in degrees, clockwise from the right
    Vector2 speed{50, 100};
    Vector2 life{1, 1.5f};    // in seconds
    Vector2 size{8, 12};      // particle height
    Vector2 spin;             // degrees per second
    Vector2 flutter;          // how often they flip per second, like falling paper
    bool pointsAhead = false; // they point in the direction they're flying, like streaks
    float gravity = 0;
    float drag = 0;    // fraction of its speed that a particle loses per second, at first
    float endSize = 1; // relative to the size at the start
    float fade = 0.3f; // the final fraction of a particle's life, in which it fades

    FIELDS(pictures, colors, duration, loops, burst, rate, area, direction, speed, life, size, spin, flutter,
           pointsAhead, gravity, drag, endSize, fade)
};

class Particles {
public:
    ParticleEffect effect; // can be changed at any time

    // Starts the effect from the beginning. Earlier particles keep flying. The burst comes with the next
    // Advance, so there's still time to set things like colors after Play.
    void Play();
    void Stop(); // existing particles finish
    bool IsPlaying() const { return isEmitting || !particles.empty(); }

    void Advance(float seconds);
    void Draw(Painter& painter) const; // centered on the origin
    Rect Bounds() const;

    void Fields(Archive& archive); // copies an authored effect

private:
    struct Particle {
        Vector2 position, velocity;
        float age, life, size, angle, spin, flutter;
        Color color;
        size_t picture;
    };

    // BurstIfDue and Emit add particles that appeared a moment ago, during the current frame.
    void BurstIfDue(float secondsAgo);
    void Emit(float secondsAgo);
    void EmitSteadily(float step, float secondsSinceStep);
    void Move(Particle& particle, float seconds) const;

    std::vector<Particle> particles;
    bool isEmitting = false, isBurstDue = false;
    float time = 0;                 // seconds since the start
    float nextParticleProgress = 0; // the next particle appears when this reaches 1
};

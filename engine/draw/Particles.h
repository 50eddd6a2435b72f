// Many small pictures that fly apart: confetti, stars, bubbles.
#pragma once

#include "engine/assets/DataAsset.h"
#include "engine/draw/Picture.h"

class Painter;

// Pairs are the least and the most: each particle takes a value between them. Lengths are in the units of
// whoever shows the effect, with y downwards.
class ParticleEffect : public DataAsset {
public:
    std::vector<Asset<Picture>> pictures; // one for each particle; without any they are dots
    std::vector<Color> colors;            // one for each particle, all equally often
    float duration = 1;                   // for which new ones come, in seconds
    bool loops = false;
    int burst = 0;             // how many come at once when it starts
    float rate = 0;            // how many come in a second
    Vector2 area;              // that they come from, around the origin
    Vector2 direction{0, 360}; // in degrees, clockwise from the right
    Vector2 speed{50, 100};
    Vector2 life{1, 1.5f};    // in seconds
    Vector2 size{8, 12};      // their height
    Vector2 spin;             // degrees a second
    Vector2 flutter;          // how often a second they turn over, as paper does
    bool pointsAhead = false; // they are turned to where they fly, as streaks are
    float gravity = 0;
    float drag = 0;    // the share of its speed that a particle loses in a second, at first
    float endSize = 1; // as a share of the first one
    float fade = 0.3f; // the last share of a particle's life, in which it vanishes

    FIELDS(pictures, colors, duration, loops, burst, rate, area, direction, speed, life, size, spin, flutter,
           pointsAhead, gravity, drag, endSize, fade)
};

class Particles {
public:
    ParticleEffect effect; // may change at any time

    // From the beginning, beside those that still fly. Its burst comes with the next Advance, so that
    // colours, for example, may be set right after.
    void Play();
    void Stop(); // lets the last ones finish
    bool IsPlaying() const { return isEmitting || !particles.empty(); }

    void Advance(float seconds);
    void Draw(Painter& painter) const; // around the origin
    Rect Bounds() const;

    void Fields(Archive& archive); // takes a copy of an authored effect

private:
    struct Particle {
        Vector2 position, velocity;
        float age, life, size, angle, spin, flutter;
        Color color;
        size_t picture;
    };

    void Burst(float age); // if it is due
    void Emit(float age);
    void Move(Particle& particle, float seconds) const;

    std::vector<Particle> particles;
    bool isEmitting = false, isBurstDue = false;
    float time = 0; // since it began
    float due = 0;  // the part of a particle that has come so far
};

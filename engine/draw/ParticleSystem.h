// Particles in the world that fly out from their object's position.
#pragma once

#include "engine/draw/Particles.h"
#include "engine/draw/Renderer.h"

class ParticleSystem : public Renderer {
public:
    bool playsWhenShown = false;

    // The object's own copy of the effect, which can be changed at any time. Lengths are in world units.
    ParticleEffect& Effect() { return particles.effect; }

    // These also affect the particle systems below it. After Stop, existing particles finish.
    void Play();
    void Stop();
    bool IsPlaying() const { return particles.IsPlaying(); }

    void Fields(Archive& archive) override;

protected:
    Rect OwnBounds() const override { return particles.Bounds(); }
    void Draw(Painter& painter) override { particles.Draw(painter); }
    void Advance(float seconds) override { particles.Advance(seconds); }
    void Enabled() override;

private:
    Particles particles;
};

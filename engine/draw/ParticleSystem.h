// Particles in the world that fly from their object's position.
#pragma once

#include "engine/draw/Particles.h"
#include "engine/draw/Renderer.h"

class ParticleSystem : public Renderer {
public:
    bool playsWhenShown = false;

    // The object's own copy of the effect, to be changed at any time. Lengths are world units.
    ParticleEffect& Effect() { return particles.effect; }

    // With the systems below it. After a stop the last particles finish.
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

#include "engine/draw/ParticleSystem.h"

COMPONENT(ParticleSystem)

void ParticleSystem::Fields(Archive& archive) {
    Renderer::Fields(archive);
    particles.Fields(archive);
    EACH_FIELD(archive, playsWhenShown);
}

void ParticleSystem::Enabled() {
    Renderer::Enabled();
    if (playsWhenShown) particles.Play();
}

void ParticleSystem::Play() {
    for (const auto& system : GetObject()->GetAllBelow<ParticleSystem>()) system->particles.Play();
}

void ParticleSystem::Stop() {
    for (const auto& system : GetObject()->GetAllBelow<ParticleSystem>()) system->particles.Stop();
}

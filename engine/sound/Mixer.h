// Mixer: the levels of all sounds of a kind, in every scene.
#pragma once

#include "engine/base/Enum.h"

// Groups of sources, each with a level of its own. Voices and single effects obey the level of all effects
// too.
ENUM(SoundGroup, Music, Sfx, Voice)

class Mixer {
public:
    static constexpr float Silence = -80; // decibels; 0 leaves a sound as it is

    // "musicVolume", "masterSfxVolume", "sfxVolume" and "voVolume"
    static float Level(const std::string& name);
    static void SetLevel(const std::string& name, float decibels);

    static float VolumeOf(SoundGroup group); // the factor for its sources
};

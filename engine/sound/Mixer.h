// Mixer: the level of each kind of sound, for all scenes.
#pragma once

#include "engine/base/Enum.h"

// Groups of sources, each with its own level. Effects and voices also follow "masterSfxVolume".
ENUM(SoundGroup, Music, Sfx, Voice)

class Mixer {
public:
    static constexpr float Silence = -80; // in decibels; a level of 0 leaves sounds as loud as they are

    // "musicVolume", "masterSfxVolume", "sfxVolume" and "voVolume"
    static float Level(const std::string& name);
    static void SetLevel(const std::string& name, float decibels);

    static float VolumeOf(SoundGroup group); // the gain for its sources
};

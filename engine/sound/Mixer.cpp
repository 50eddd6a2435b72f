#include "engine/sound/Mixer.h"

#include "engine/base/Log.h"
#include "engine/base/Singletons.h"

#include <cmath>
#include <map>

namespace {
struct Levels {
    std::map<std::string, float> decibels{
        {"musicVolume", 0}, {"masterSfxVolume", 0}, {"sfxVolume", 0}, {"voVolume", 0}};

    float Factor(const char* name) const {
        float level = decibels.at(name);
        return level <= Mixer::Silence ? 0 : std::pow(10.f, level / 20);
    }
};
} // namespace

float Mixer::Level(const std::string& name) {
    auto& levels = Single<Levels>().decibels;
    auto found = levels.find(name);
    return found == levels.end() ? 0 : found->second;
}

void Mixer::SetLevel(const std::string& name, float decibels) {
    auto& levels = Single<Levels>().decibels;
    if (auto found = levels.find(name); found != levels.end())
        found->second = decibels;
    else
        Log::Error("The mixer has no level '{}'", name);
}

float Mixer::VolumeOf(SoundGroup group) {
    auto& levels = Single<Levels>();
    switch (group) {
    case SoundGroup::Music:
        return levels.Factor("musicVolume");
    case SoundGroup::Sfx:
        return levels.Factor("masterSfxVolume") * levels.Factor("sfxVolume");
    default:
        return levels.Factor("masterSfxVolume") * levels.Factor("voVolume");
    }
}

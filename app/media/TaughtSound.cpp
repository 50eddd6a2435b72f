#include "app/media/TaughtSound.h"

#include "app/media/SoundButtonData.h"
#include "engine/base/Text.h"

std::optional<TaughtSound> TaughtSound::Find(std::string_view skill) {
    skill = Trim(skill);
    // A skill is usually the name of a sound, in upper or lower case: "a_long" is ALong.
    const auto namedSound = FindEnum<SoundFileType>(Replace(skill, "_", ""));
    if (namedSound) return TaughtSound{.sound = *namedSound};
    // Any other skill has to be the letters for a single sound, such as "{zz}".
    const auto sounds = SoundButtonData::SoundsOf(skill);
    if (sounds.size() != 1) return {};
    auto letters = GraphemeData::ParseGraphemesFromString(skill);
    // The color shows whether the sound can be held, so all of its letters have the same one.
    for (auto& letter : letters) letter.color = SoundButtonData::GetGrapheme(sounds[0]).color;
    return TaughtSound{sounds[0], letters};
}

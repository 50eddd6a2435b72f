#include "app/media/TaughtSound.h"

#include "app/media/SoundButtonData.h"
#include "engine/base/Text.h"

std::optional<TaughtSound> TaughtSound::Find(std::string_view skill) {
    skill = Trim(skill);
    // Either the name of a sound, such as "a_long", or the letters for one, such as "{zz}".
    if (const auto sound = FindEnum<SoundFileType>(Replace(skill, "_", ""))) return TaughtSound{*sound, {}};
    const auto sounds = SoundButtonData::SoundsOf(skill);
    if (sounds.size() != 1) return {};
    auto letters = GraphemeData::ParseGraphemesFromString(skill);
    for (auto& letter : letters) letter.color = SoundButtonData::GetGrapheme(sounds[0]).color;
    return TaughtSound{sounds[0], letters};
}

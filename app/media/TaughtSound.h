// TaughtSound: a sound that a task teaches, as listed in its skills: "m" or "a_long". If only the spelling is
// new, the skill gives its letters: "{zz}".
#pragma once

#include "app/media/GraphemeData.h"
#include "app/media/SoundFileType.h"

#include <optional>

struct TaughtSound {
    SoundFileType sound = SoundFileType::None;
    std::vector<GraphemeData> letters; // empty for the sound's usual letters

    static std::optional<TaughtSound> Find(std::string_view skill);
    bool operator==(const TaughtSound&) const = default;
};

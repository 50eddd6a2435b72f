// TaughtSound: a sound that a task teaches, as its skills name it: "m", "a_long" or, where letters are new
// for a sound that is known, by these letters, "{zz}".
#pragma once

#include "app/media/GraphemeData.h"
#include "app/media/SoundFileType.h"

#include <optional>

struct TaughtSound {
    SoundFileType sound = SoundFileType::None;
    std::vector<GraphemeData> letters; // none: those that always show the sound

    static std::optional<TaughtSound> Find(std::string_view skill);
    bool operator==(const TaughtSound&) const = default;
};

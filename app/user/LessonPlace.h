// LessonPlace: how far a child has progressed.
#pragma once

#include "engine/base/Fields.h"

#include <algorithm>
#include <compare>
#include <cstdint>

struct LessonPlace {
    int lesson = -1, task = 0; // indices; lesson is -1 if unknown
    auto operator<=>(const LessonPlace&) const = default;
};

// A place and when the child got there. Each later place has a larger stamp.
struct StampedPlace {
    // The stamp of an agreed place that's only a guess. After an update from an older app version or to a new
    // lesson order, the guess is this device's place.
    static constexpr int64_t Guessed = -1;

    LessonPlace place;
    int64_t stamp = 0;

    // Whether this device's place overrides the server's. `agreed` is the last place both had.
    static bool HereWins(const StampedPlace& here, const StampedPlace& there, const StampedPlace& agreed) {
        // Either the server has missed an update, or someone moved the child back on another device.
        if (agreed.stamp == Guessed && there.place < agreed.place) return here.stamp > there.stamp;
        // A server restored from a backup has lost some progress.
        const bool hasForgotten = there.stamp < agreed.stamp && there.place <= agreed.place;
        if (there.place == agreed.place || hasForgotten) return here.place != there.place;
        if (here.place == agreed.place) return false;

        // Both places have changed.
        const auto& [back, further] = std::minmax(here.place, there.place);
        const bool wasTakenBack = back.lesson < agreed.place.lesson;
        if (!wasTakenBack) return here.place > there.place;
        const bool isMereTask = further > agreed.place && further.lesson == agreed.place.lesson;
        return isMereTask ? here.place == back : here.stamp > there.stamp;
    }
    bool operator==(const StampedPlace&) const = default;

    void Fields(Archive& archive) {
        archive("lesson", place.lesson);
        archive("task", place.task);
        archive("stamp", stamp);
    }
};

// LessonPlace: how far a child is.
#pragma once

#include "engine/base/Fields.h"

#include <algorithm>
#include <compare>
#include <cstdint>

struct LessonPlace {
    int lesson = -1, task = 0; // by their indices; lesson -1: unknown
    auto operator<=>(const LessonPlace&) const = default;
};

// A place, and when the child came there: each later one has a greater stamp.
struct StampedPlace {
    // The stamp of an agreed place that is only a guess, after an older app or another order of lessons: the
    // place where this device had the child then.
    static constexpr int64_t Guessed = -1;

    LessonPlace place;
    int64_t stamp = 0;

    // Whether this device's place counts, and not the server's. `agreed` is where both had the child last.
    static bool IsHereRight(const StampedPlace& here, const StampedPlace& there, const StampedPlace& agreed) {
        // Either the server hasn't heard everything, or somebody has taken her back elsewhere.
        if (agreed.stamp == Guessed && there.place < agreed.place) return here.stamp > there.stamp;
        // A server that was restored from a backup has forgotten something.
        const bool hasForgotten = there.stamp < agreed.stamp && there.place <= agreed.place;
        if (there.place == agreed.place || hasForgotten) return here.place != there.place;
        if (here.place == agreed.place) return false;

        // Both have changed.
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

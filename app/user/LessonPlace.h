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
    LessonPlace place;
    int64_t stamp = 0;

    // Which of two places counts, if this device and the server agreed on `agreed` last: the further one, or
    // the later one if somebody has taken the child back since.
    static bool IsHereRight(const StampedPlace& here, const StampedPlace& there, const StampedPlace& agreed) {
        const bool isNewsThere = there.place != agreed.place && there.stamp >= agreed.stamp;
        if (!isNewsThere) return here.place != there.place;
        if (here.place == agreed.place) return false;
        const bool wasTakenBack = std::min(here.place.lesson, there.place.lesson) < agreed.place.lesson;
        return wasTakenBack ? here.stamp > there.stamp : here.place > there.place;
    }
    bool operator==(const StampedPlace&) const = default;

    void Fields(Archive& archive) {
        archive("lesson", place.lesson);
        archive("task", place.task);
        archive("stamp", stamp);
    }
};

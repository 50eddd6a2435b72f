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
    static bool LocalWins(const StampedPlace& local, const StampedPlace& server, const StampedPlace& agreed) {
        const bool isLocalNewer = local.stamp > server.stamp;
        // Either the server has missed an update, or someone moved the child back on another device.
        if (agreed.stamp == Guessed && server.place < agreed.place) return isLocalNewer;

        // A server restored from a backup has lost some progress.
        const bool wasRestored = server.stamp < agreed.stamp && server.place <= agreed.place;
        const bool hasServerMoved = server.place != agreed.place && !wasRestored;
        if (!hasServerMoved) return local.place != server.place;
        const bool hasLocalMoved = local.place != agreed.place;
        if (!hasLocalMoved) return false;

        // Both have moved the child. The further place wins, unless one moved it back to an earlier lesson.
        const auto& [earlier, later] = std::minmax(local.place, server.place);
        const bool wasMovedBack = earlier.lesson < agreed.place.lesson;
        if (!wasMovedBack) return local.place > server.place;
        // Finishing a task in the old lesson doesn't undo that, so the earlier place wins.
        const bool hasOnlyFinishedTasks = later > agreed.place && later.lesson == agreed.place.lesson;
        if (hasOnlyFinishedTasks) return local.place < server.place;
        return isLocalNewer;
    }
    bool operator==(const StampedPlace&) const = default;

    void Fields(Archive& archive) {
        archive("lesson", place.lesson);
        archive("task", place.task);
        archive("stamp", stamp);
    }
};

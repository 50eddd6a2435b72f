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
    // Marks ChildModel::lastSeenOnServer as a guess: the child's place on this device. Older app versions
    // didn't store the server's place, and a new lesson order makes the stored one useless.
    static constexpr int64_t Guessed = -1;

    LessonPlace place;
    int64_t stamp = 0;

    // Whether this device's place overrides the server's. `lastSeen` is the server's place when this device
    // last heard of it.
    static bool LocalWins(const StampedPlace& local, const StampedPlace& server,
                          const StampedPlace& lastSeen) {
        // If `lastSeen` is only a guess, a server that's behind it may have missed an update, or someone may
        // have moved the child back on another device. The newer place wins.
        const bool isBehindGuess = lastSeen.stamp == Guessed && server.place < lastSeen.place;
        if (isBehindGuess) return local.stamp > server.stamp;

        // A server that was restored from a backup has lost progress, but nobody has moved the child.
        const bool wasRestored = server.stamp < lastSeen.stamp && server.place <= lastSeen.place;
        const bool hasServerMoved = server.place != lastSeen.place && !wasRestored;
        const bool hasLocalMoved = local.place != lastSeen.place;
        if (hasServerMoved && hasLocalMoved) return LocalWinsAfterBothMoved(local, server, lastSeen.place);
        if (hasServerMoved) return false;
        return local.place != server.place; // no other device has moved the child, so this one is right
    }
    bool operator==(const StampedPlace&) const = default;

    void Fields(Archive& archive) {
        archive("lesson", place.lesson);
        archive("task", place.task);
        archive("stamp", stamp);
    }

private:
    // For a child who was at `start` until both this device and another one moved her.
    static bool LocalWinsAfterBothMoved(const StampedPlace& local, const StampedPlace& server,
                                        const LessonPlace& start) {
        const auto& [earlier, later] = std::minmax(local.place, server.place);
        const bool wasMovedBack = earlier.lesson < start.lesson;
        if (!wasMovedBack) return local.place > server.place; // the further place wins
        // One device has moved the child back to an earlier lesson. That wins if the other device has only
        // finished tasks in the lesson where she was. Otherwise, the latest move wins.
        const bool hasOnlyFinishedTasks = later > start && later.lesson == start.lesson;
        const bool hasLocalMovedBack = local.place < server.place;
        return hasOnlyFinishedTasks ? hasLocalMovedBack : local.stamp > server.stamp;
    }
};

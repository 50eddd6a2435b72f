// CurrentLesson: the lesson the current child has reached. UserManager provides it, so that this room
// doesn't depend on app/user.
#pragma once

#include <optional>

struct CurrentLesson {
    static inline std::optional<int> (*Index)() = [] { return std::optional<int>(); }; // empty if no child
};

// CurrentLesson: the lesson that the current child has come to. UserManager answers here, so that this room
// doesn't lean on that of the accounts.
#pragma once

#include <optional>

struct CurrentLesson {
    static inline std::optional<int> (*Index)() = [] { return std::optional<int>(); }; // none without a child
};

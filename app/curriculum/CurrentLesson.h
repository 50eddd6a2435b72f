// CurrentLesson: which lesson the child who plays has come to. The user manager knows it and answers here, so
// that lessons need not know whose they are.
#pragma once

#include <optional>

struct CurrentLesson {
    static inline std::optional<int> (*Index)() = [] { return std::optional<int>(); }; // none without a child
};

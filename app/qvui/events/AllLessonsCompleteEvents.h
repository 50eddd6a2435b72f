// AllLessonsCompleteEvents: the page that says that every lesson is done.
#pragma once

#include "engine/base/Event.h"

struct AllLessonsCompleteEvents {
    static inline Event<> Closed;
};

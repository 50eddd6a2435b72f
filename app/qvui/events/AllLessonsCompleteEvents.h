// AllLessonsCompleteEvents: events of the page shown when every lesson is done.
#pragma once

#include "engine/base/Event.h"

struct AllLessonsCompleteEvents {
    static inline Event<> Closed;
};

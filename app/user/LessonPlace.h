// LessonPlace: how far a child is, and whose word counts when two have gone on from the same place.
#pragma once

#include <compare>

struct LessonPlace {
    int lesson = -1, task = 0; // by their indices; lesson -1: unknown
    auto operator<=>(const LessonPlace&) const = default;
};

// To be taken back counts as long as nobody has got beyond the place from which it was done: by a lesson, or,
// where only the lesson begins anew, by a task.
inline bool IsTakenBack(LessonPlace from, LessonPlace to, LessonPlace elsewhere) {
    return to.lesson < from.lesson ? elsewhere.lesson <= from.lesson : elsewhere <= from;
}

// Whether a device that has known the child at one place, and has her at another by now, has news for the
// server, which has her at a third one. The furthest place counts, unless a grown-up has taken her back; on
// the server that has happened if she is before the known place, since by itself nobody loses anything there.
inline bool IsNews(LessonPlace known, LessonPlace place, bool wasTakenBack, LessonPlace elsewhere) {
    const bool isBack = wasTakenBack && place < known, isBackElsewhere = elsewhere < known;
    if (isBack && !isBackElsewhere) return IsTakenBack(known, place, elsewhere);
    if (isBackElsewhere && !isBack) return !IsTakenBack(known, elsewhere, place);
    return place > elsewhere;
}

// SameLesson: tells later whether the child who plays now is still there, and at the same lesson. A sync may
// have taken her off the family, or brought what she has done on another device.
//
//     const SameLesson lesson;
//     co_await ShowGifts();
//     if (!lesson) co_return;
#pragma once

#include "app/user/UserManager.h"

class SameLesson {
public:
    explicit operator bool() const { return *this == SameLesson(); }
    bool operator==(const SameLesson&) const = default;

private:
    ChildHandle child = Child();
    int index = child ? child->CurrentLessonIndex() : -1;
};

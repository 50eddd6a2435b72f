// Pages whose templates show everything by themselves: books, questions about them, and things to find. The
// child may leave them at any time.
#pragma once

#include "app/older/lessons/UILessonActivity.h"

class UILessonActivityBook : public UILessonActivity {};
class UILessonActivityBookToolkit : public UILessonActivity {};
class UILessonActivityComprehensionFindWord : public UILessonActivity {};
class UILessonActivityComprehensionQuestion : public UILessonActivity {};

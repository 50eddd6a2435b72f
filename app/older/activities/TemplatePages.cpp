#include "app/older/activities/TemplatePages.h"

COMPONENT(UILessonActivityBook)
COMPONENT(UILessonActivityBookToolkit)
COMPONENT(UILessonActivityComprehensionFindWord)
COMPONENT(UILessonActivityComprehensionQuestion)

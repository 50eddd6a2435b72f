#include "app/older/lessons/UILessonTaskCardDetails.h"

COMPONENT(UILessonTaskCardDetails)
COMPONENT(UILessonTaskCardActivitySummary)

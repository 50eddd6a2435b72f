#include "older/lessons/UILessonTaskCardDetails.h"

COMPONENT(UILessonTaskCardDetails)
COMPONENT(UILessonTaskCardActivitySummary)

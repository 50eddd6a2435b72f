#pragma once

#include "app/media/LessonUserData.h" // has moved there

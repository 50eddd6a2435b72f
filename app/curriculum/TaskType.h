#pragma once

#include "app/base/TaskType.h" // has moved there

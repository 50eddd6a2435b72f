#pragma once

#include "app/base/SceneIndex.h" // has moved there

#pragma once

#include "app/base/VideoNameKey.h" // has moved there

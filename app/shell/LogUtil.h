#pragma once

#include "app/base/LogUtil.h" // has moved there

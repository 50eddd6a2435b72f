#pragma once

#include "app/base/PrefsUtil.h" // has moved there

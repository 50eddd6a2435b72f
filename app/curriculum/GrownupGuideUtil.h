#pragma once

#include "app/user/GrownupGuideUtil.h" // has moved there

#pragma once

#include "app/base/Singleton.h" // has moved there

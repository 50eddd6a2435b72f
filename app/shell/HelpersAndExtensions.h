#pragma once

#include "app/base/HelpersAndExtensions.h" // has moved there

#pragma once

#include "app/base/ChildDataHelpers.h" // has moved there

#pragma once

#include "app/shell/LoginHelper.h" // has moved there

// LogoutDialog: asks before a family is logged out.
#pragma once

#include "app/qvui/DialogDataModel.h"

DialogDataModel LogoutDialog();

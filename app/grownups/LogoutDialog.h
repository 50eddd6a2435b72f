// LogoutDialog: asks for confirmation before logging a family out.
#pragma once

#include "app/qvui/DialogDataModel.h"

DialogDataModel LogoutDialog();

// LogoutDialog: asks before a family is logged out. One without an email address, or with one whose emails
// come back, is offered to mend that first: the device alone knows the way back, and forgets it when somebody
// else signs in. Whoever has done something here of which the server hasn't heard yet is told so.
#pragma once

#include "app/qvui/DialogDataModel.h"

// What hasn't reached the server yet, or "".
std::string WarningBeforeLogout();
DialogDataModel LogoutDialog(ButtonPressedHandler addEmail);

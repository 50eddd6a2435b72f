// LogoutDialog: asks before a family is logged out. One without an email address, or with one whose emails
// come back, is offered to mend that first: the device alone knows the way back, and forgets it when somebody
// else signs in. Whoever has done something here of which the server hasn't heard yet is told so.
#pragma once

#include "app/qvui/DialogDataModel.h"

// The message, and below it a warning if something hasn't reached the server yet.
std::string WithLogoutWarning(const std::string& message);
DialogDataModel LogoutDialog(ButtonPressedHandler addEmail);

// LogoutDialog: asks before a family is logged out. One without an email address, or with one whose emails
// come back, is offered to mend that first: the device alone knows the way back, and forgets it when somebody
// else signs in. Whoever has changed something that is still on its way to the server is told that it may get
// lost.
#pragma once

#include "app/qvui/DialogDataModel.h"

DialogDataModel LogoutDialog(ButtonPressedHandler addEmail);

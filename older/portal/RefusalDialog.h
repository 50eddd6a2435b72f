// RefusalDialog: says why the member server has not changed an account. If the account has to log in again,
// it is logged out with the dialog.
#pragma once

#include "app/qvui/DialogDataModel.h"

struct QvWebResponse;

DialogDataModel RefusalDialog(const QvWebResponse& response, const std::string& title);

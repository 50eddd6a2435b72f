// RefusalDialog: says why the member server has not changed an account. If the server no longer knows the
// device, a sync follows, which settles whether the family has to log in again.
#pragma once

#include "app/qvui/DialogDataModel.h"

struct QvWebResponse;

DialogDataModel RefusalDialog(const QvWebResponse& response, const std::string& title);

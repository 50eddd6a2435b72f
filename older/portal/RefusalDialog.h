// RefusalDialog: says why the member server has not changed an account. If the server asks for it, the
// family is logged out afterwards.
#pragma once

#include "app/qvui/DialogDataModel.h"

struct QvWebResponse;

DialogDataModel RefusalDialog(const QvWebResponse& response, const std::string& title);

// RefusalDialog: explains why the member server refused to change an account. Logs the family out afterward
// if the server demands it.
#pragma once

#include "app/qvui/DialogDataModel.h"

struct QvWebResponse;

DialogDataModel RefusalDialog(const QvWebResponse& response, const std::string& title);

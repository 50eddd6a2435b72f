// Masked: makes the body of a request or reply safe for logs and reports. The result can't be used to log in
// or identify the family, even if the JSON is broken.
#pragma once

#include <string>

std::string Masked(std::string text);

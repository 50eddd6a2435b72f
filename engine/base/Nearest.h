// Nearest: which name the author of a misspelt one may have meant.
#pragma once

#include <string>
#include <string_view>
#include <vector>

// ", but 'sound'" for "sond"; nothing if no name is like it.
std::string ButNearest(std::string_view misspelt, const std::vector<std::string>& names);

// Nearest: guesses which name the author meant to type.
#pragma once

#include <string>
#include <string_view>
#include <vector>

// ", but 'sound'" for "sond", or "" if no name is close.
std::string ButNearest(std::string_view misspelled, const std::vector<std::string>& names);

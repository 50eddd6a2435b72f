// Nearest: guesses which name the author meant to type.
#pragma once

#include <string>
#include <string_view>
#include <vector>

// The end of an error message about a misspelled name: ", but 'sound'" for "sond", or "" if no name is close.
std::string NearestNameHint(std::string_view misspelled, const std::vector<std::string>& names);

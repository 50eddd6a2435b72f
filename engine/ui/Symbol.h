// Symbol: a name, class or kind, stored only once no matter how often it's used.
#pragma once

#include <string>
#include <string_view>

using Symbol = const std::string*;
Symbol Intern(std::string_view text);

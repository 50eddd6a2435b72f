// Symbol: a name, a class or a kind, of which there is one text however often it is used.
#pragma once

#include <string>
#include <string_view>

using Symbol = const std::string*;
Symbol Intern(std::string_view text);

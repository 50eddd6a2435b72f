// Small helpers for texts.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

std::string_view Trim(std::string_view text);
std::vector<std::string_view> Split(std::string_view text, char at);
// Split at any white space, without empty parts.
std::vector<std::string_view> Words(std::string_view text);
// Whether a byte goes on with the letter that began before it.
constexpr bool IsInsideLetter(char byte) { return (byte & 0xC0) == 0x80; }
std::string LowerAscii(std::string_view text);
std::string Replace(std::string_view text, std::string_view what, std::string_view with);
// A number with nothing behind it, whatever the system's language writes for a decimal point.
bool ParseNumber(std::string_view text, double& number);
bool ParseNumber(std::string_view text, int64_t& number);
bool ParseNumber(std::string_view text, int32_t& number);

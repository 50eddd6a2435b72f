// Small string helpers.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

std::string_view Trim(std::string_view text);
std::vector<std::string_view> Split(std::string_view text, char at);
// Splits at whitespace, skipping empty parts.
std::vector<std::string_view> Words(std::string_view text);
// Whether a UTF-8 byte continues a character.
constexpr bool IsContinuationByte(char byte) { return (byte & 0xC0) == 0x80; }
std::string LowerAscii(std::string_view text);
std::string Replace(std::string_view text, std::string_view what, std::string_view with);
// Parses a number with nothing after it. The decimal point is always a dot, whatever the locale.
bool ParseNumber(std::string_view text, double& number);
bool ParseNumber(std::string_view text, int64_t& number);
bool ParseNumber(std::string_view text, int32_t& number);

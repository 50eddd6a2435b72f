// ReadingOrder: Arabic and Hebrew are read from right to left, also where they stand among words of other
// scripts.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

struct ReadingOrder {
    // How deep each byte of a text lies among parts of the other direction. What has an odd level is read
    // from right to left. Empty if nothing is.
    static std::vector<uint8_t> Levels(std::string_view text);
    // The parts of a line, by their levels, in the order in which they stand from left to right.
    static std::vector<int32_t> FromLeft(const std::vector<uint8_t>& levels);
};

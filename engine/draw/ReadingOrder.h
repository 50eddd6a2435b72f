// ReadingOrder: handles right-to-left scripts, such as Arabic and Hebrew, even among other scripts.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

struct ReadingOrder {
    static constexpr uint8_t LeftToRight = 0; // the level of everything outside of right-to-left runs

    // How deeply each byte of a text is nested in runs of the opposite direction. Odd levels are read from
    // right to left. Empty if there are no such runs.
    static std::vector<uint8_t> Levels(std::string_view text);
    // The order of a line's parts from left to right, based on their levels.
    static std::vector<int32_t> FromLeft(const std::vector<uint8_t>& levels);
};

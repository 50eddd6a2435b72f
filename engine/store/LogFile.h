// LogFile: keeps the log in a file, a line for each entry, for whoever looks into what went wrong. A long one
// moves aside, into the place of the one before, so that both stay small.
#pragma once

#include <cstdint>
#include <filesystem>

class LogFile {
public:
    static constexpr uintmax_t LongestFile = 1 << 20; // bytes

    static void Begin(const std::filesystem::path& file); // after what is there already
};

// LogFile: saves the log to a file, one line per entry, to help find out later what went wrong. A long file
// is moved aside, replacing the previous one, so that both stay small.
#pragma once

#include <cstdint>
#include <filesystem>

class LogFile {
public:
    static constexpr uintmax_t MaxFileSize = 1 << 20; // bytes

    static void Begin(const std::filesystem::path& file); // appends to an existing file
};

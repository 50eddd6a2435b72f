// Bundle: what a start needs of a folder's many small files, in one file beside them, since an old disk takes
// its time for each that is opened: all texts whole, and of pictures the beginning, which tells their size.
// A file that isn't in it, or has changed since, is read itself.
#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string_view>

class Bundle {
public:
    static constexpr std::uintmax_t PictureBytes = 24; // of a PNG file, until its size has been told

    static bool IsIn(const std::filesystem::path& folder);
    static void Write(const std::filesystem::path& folder);
    static void Open(const std::filesystem::path& folder); // closes the one before

    static std::optional<std::string_view> Find(const std::filesystem::path& file);
};

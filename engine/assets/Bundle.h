// Bundle: what a start needs of a folder's many small files, in one file beside them, since an old disk takes
// its time for each file and each folder that is opened: the names of all files, all texts whole, and of
// pictures the beginning, which tells their size.
//
// It holds for a copy of the folder, too, whatever times its files have by then. One that is damaged isn't
// used: then everything is read from the files themselves.
#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string_view>
#include <vector>

class Bundle {
public:
    static constexpr std::uintmax_t PictureBytes = 24; // of a PNG file, until its size has been told

    struct File {
        std::string_view path;  // below the folder
        std::string_view bytes; // none if only its name is known
    };

    static void Write(const std::filesystem::path& folder);
    static void Remove(const std::filesystem::path& folder); // before its files change
    static bool IsWholeIn(const std::filesystem::path& folder);

    static void Open(const std::filesystem::path& folder); // closes the one before
    // All files of the folder whose Bundle is open, in the order of their paths; none without a whole one.
    static const std::vector<File>& Files();
    static std::vector<std::string_view> NamesIn(const std::string& folder);
    // What is known of a file, by its place on the disk.
    static std::optional<std::string_view> Find(const std::filesystem::path& file);
};

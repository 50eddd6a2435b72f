// Bundle: everything startup needs from a folder's many small files, in one file next to them: all their
// names, all text files, and the start of each picture, which contains its size. Old disks are slow to open
// each file and folder.
//
// It also works for a copy of the folder, even if file times differ. If it's damaged, everything is read from
// the files themselves.
#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string_view>
#include <vector>

class Bundle {
public:
    static constexpr std::uintmax_t PictureHeaderBytes = 24; // of a PNG file, including its width and height

    struct File {
        std::string_view path;  // relative to the folder
        std::string_view bytes; // empty if only the name is kept
    };

    static void Write(const std::filesystem::path& folder);
    static void Remove(const std::filesystem::path& folder);    // before its files change
    static bool IsWholeIn(const std::filesystem::path& folder); // undamaged, but perhaps outdated

    static void Open(const std::filesystem::path& folder); // closes the previous one
    // All files in the open Bundle's folder, sorted by path; empty if it's missing or damaged.
    static const std::vector<File>& Files();
    // The names of the files directly in a folder, such as "icon.png". The folder is relative, as in File.
    static std::vector<std::string_view> NamesIn(const std::string& folder);
    // The bytes stored for a file, by its path on disk. None if the file itself has to be read.
    static std::optional<std::string_view> Find(const std::filesystem::path& file);
};

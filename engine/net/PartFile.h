// PartFile: a file that's still downloading. It stays next to its final location until complete, and never
// uses DiskSpace's reserve.
#pragma once

#include <filesystem>
#include <fstream>
#include <string_view>

class PartFile {
public:
    explicit PartFile(std::filesystem::path file);
    ~PartFile(); // deletes the part unless it was committed
    PartFile(const PartFile&) = delete;

    // Both return false if there's no space or no folder.
    bool Write(std::string_view bytes);
    bool Commit();

private:
    const std::filesystem::path finalPath;
    std::filesystem::path partPath;
    std::ofstream part;
};

// PartFile: a file while it comes. It lies beside its place until it is whole, and always leaves the reserve
// of DiskSpace alone.
#pragma once

#include <filesystem>
#include <fstream>
#include <string_view>

class PartFile {
public:
    explicit PartFile(std::filesystem::path file);
    ~PartFile(); // what has come of a file that didn't take its place goes
    PartFile(const PartFile&) = delete;

    // These fail if there is no room, or no folder.
    bool Write(std::string_view bytes);
    bool TakePlace();

private:
    const std::filesystem::path place;
    std::filesystem::path beside;
    std::ofstream part;
};

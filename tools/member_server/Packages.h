// Packages: content folders that apps download file by file.
#pragma once

#include <filesystem>
#include <optional>
#include <string>

struct Packages {
    // Finds "catalogue.json", or a file by its checksum.
    static std::optional<std::string> Read(const std::filesystem::path& folder, const std::string& name);
};

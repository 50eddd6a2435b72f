// Files: texts in the folder for lasting data. What is written replaces the old text in one step.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <system_error>
#include <vector>

// Names the file and what the system says of it.
class FileError : public std::system_error {
public:
    FileError(int error, const std::filesystem::path& file);
    bool IsDiskFull() const;
};

struct NewText {
    std::filesystem::path file;
    std::string text;
    std::optional<FileError> error{}; // why the file keeps its old text
};

class Files {
public:
    // Where lasting data belongs. The app chooses the folder as it starts; it is made if need be.
    static const std::filesystem::path& DataFolder();
    static void SetDataFolder(const std::filesystem::path& folder);

    // Texts are UTF-8; a byte-order mark is left out.
    static std::string Read(const std::filesystem::path& file, size_t most = std::string::npos);
    static std::vector<std::string> ReadLines(const std::filesystem::path& file);
    // Whatever happens meanwhile, the file then holds either all of the old text or all of the new one.
    static void Write(const std::filesystem::path& file, std::string text);
    // The same for several files of one folder, which take their new texts together.
    static void Write(std::vector<NewText>& texts);
    static void AppendLine(const std::filesystem::path& file, std::string_view line);
};

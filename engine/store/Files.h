// Files: text files in the data folder. Writing one replaces the old text in a single step.
//
//     Files::Write(Files::DataFolder() / "Letter.txt", text);
//
// Anything that fails throws a FileError, even reading a missing file.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <system_error>
#include <vector>

// Includes the file name and the system's message.
class FileError : public std::system_error {
public:
    FileError(int error, const std::filesystem::path& file);
    bool IsDiskFull() const;
};

struct NewText {
    std::filesystem::path file;
    std::string text;
    std::optional<FileError> error{}; // why it wasn't updated
};

class Files {
public:
    // Where saved data goes. The app sets the folder at startup; it's created if needed.
    static const std::filesystem::path& DataFolder();
    static void SetDataFolder(const std::filesystem::path& folder);

    // Text is UTF-8; a byte order mark is skipped.
    static std::string Read(const std::filesystem::path& file, size_t maxLength = std::string::npos);
    static std::vector<std::string> ReadLines(const std::filesystem::path& file);
    // Whatever happens, the file ends up with either all of the old text or all of the new text.
    static void Write(const std::filesystem::path& file, std::string text);
    // The same for several files in one folder, all updated together. Doesn't throw: errors are in `texts`.
    static void Write(std::vector<NewText>& texts);
    static void AppendLine(const std::filesystem::path& file, std::string_view line);
};

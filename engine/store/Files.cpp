#include "engine/store/Files.h"

#include "engine/store/DiskSpace.h"

#include <algorithm>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

fs::path dataFolder;

// An open file or folder. All operations throw on failure.
class OpenFile {
public:
    OpenFile(const fs::path& opened, int flags)
        : file(opened), handle(open(file.c_str(), flags | O_CLOEXEC, S_IRUSR | S_IWUSR)) {
        Check(handle);
    }
    ~OpenFile() { close(handle); }
    OpenFile(const OpenFile&) = delete;

    size_t Length() const {
        struct stat status;
        Check(fstat(handle, &status));
        return size_t(status.st_size);
    }
    std::string Read(size_t offset, size_t maxLength) const {
        std::string text(maxLength, '\0');
        size_t length = 0;
        while (length < maxLength) {
            // Before a bad sector, pread returns less than it was asked for, and only the next call fails.
            // Reading on tells such a file from a short one.
            const ssize_t added =
                Check(pread(handle, text.data() + length, maxLength - length, off_t(offset + length)));
            if (added == 0) break; // the file is shorter
            length += size_t(added);
        }
        text.resize(length);
        return text;
    }
    void Write(std::string_view text) const {
        if (DiskSpace::simulatedSize > 0 && DiskSpace::Free(file) < int64_t(text.size()))
            throw FileError(ENOSPC, file);
        while (!text.empty()) {
            const ssize_t written = Check(write(handle, text.data(), text.size()));
            text.remove_prefix(size_t(written));
        }
    }
    void Truncate(size_t length) const { Check(ftruncate(handle, off_t(length))); }
    void Sync() const { Check(fsync(handle)); }
    // Other apps that lock the same file wait until this one closes it. Has no effect on network folders
    // without locks.
    void Lock() const { flock(handle, LOCK_EX); }

private:
    const fs::path file;
    const int handle;

    ssize_t Check(ssize_t result) const {
        if (result < 0) throw FileError(errno, file);
        return result;
    }
};

// A new text is first written to this file beside the old one.
fs::path NewFilePath(const fs::path& file) { return file.string() + ".new"; }

void WriteNewFile(const NewText& newText) {
    OpenFile target(NewFilePath(newText.file), O_WRONLY | O_CREAT | O_TRUNC);
    target.Write(newText.text);
    target.Sync(); // without this, a power cut could leave an empty file with the final name
}

void ReplaceOldFile(const NewText& newText) {
    const fs::path newPath = NewFilePath(newText.file);
    if (rename(newPath.c_str(), newText.file.c_str()) < 0) throw FileError(errno, newText.file);
}

// Takes this step for each text that had no error so far.
void TryForEach(std::vector<NewText>& newTexts, void (*step)(const NewText&)) {
    for (NewText& newText : newTexts) {
        if (newText.error) continue;
        try {
            step(newText);
        } catch (const FileError& error) {
            newText.error = error;
            unlink(NewFilePath(newText.file).c_str());
        }
    }
}

} // namespace

FileError::FileError(int error, const fs::path& file)
    : std::system_error(error, std::generic_category(), file.string()) {}

bool FileError::IsDiskFull() const { return code().value() == ENOSPC || code().value() == EDQUOT; }

const fs::path& Files::DataFolder() {
    if (dataFolder.empty()) throw std::logic_error("the app has not chosen its data folder yet");
    return dataFolder;
}

void Files::SetDataFolder(const fs::path& folder) {
    std::error_code error;
    fs::create_directories(folder, error);
    if (error) throw FileError(error.value(), folder);
    dataFolder = fs::absolute(folder);
}

std::string Files::Read(const fs::path& file, size_t maxLength) {
    OpenFile source(file, O_RDONLY);
    std::string text = source.Read(0, std::min(maxLength, source.Length()));
    static constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";
    if (text.starts_with(ByteOrderMark)) text.erase(0, ByteOrderMark.size());
    return text;
}

std::vector<std::string> Files::ReadLines(const fs::path& file) {
    const std::string text = Read(file);
    std::vector<std::string> lines;
    size_t begin = 0;
    while (begin < text.size()) {
        const size_t end = std::min(text.find('\n', begin), text.size());
        std::string line = text.substr(begin, end - begin);
        if (line.ends_with('\r')) line.pop_back();
        lines.push_back(line);
        begin = end + 1;
    }
    return lines;
}

void Files::Write(const fs::path& file, std::string text) {
    std::vector<NewText> texts{{file, std::move(text)}};
    Write(texts);
    if (texts.front().error) throw *texts.front().error;
}

void Files::Write(std::vector<NewText>& texts) {
    try {
        // All texts are in the same folder.
        const OpenFile folder(fs::absolute(texts.front().file).parent_path(), O_RDONLY | O_DIRECTORY);
        folder.Lock(); // another app on this data would write the same ".new" files
        TryForEach(texts, WriteNewFile);
        TryForEach(texts, ReplaceOldFile);
        folder.Sync();
    } catch (const FileError& error) { // of the folder, so it concerns all texts
        for (NewText& newText : texts) newText.error = error;
    }
}

void Files::AppendLine(const fs::path& file, std::string_view line) {
    OpenFile target(file, O_RDWR | O_CREAT | O_APPEND);
    const size_t length = target.Length();
    // A crash may have cut off the last line: don't append to it.
    const bool isCut = length > 0 && target.Read(length - 1, 1) != "\n";
    try {
        target.Write((isCut ? "\n" : "") + std::string(line) + "\n");
    } catch (const FileError&) {
        target.Truncate(length); // removes what was written of the line
        throw;
    }
}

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
    std::string Read(size_t from, size_t most) const {
        std::string text(most, '\0');
        text.resize(size_t(Check(pread(handle, text.data(), most, off_t(from)))));
        return text;
    }
    void Write(std::string_view text) const {
        if (DiskSpace::simulatedSize > 0 && DiskSpace::Free(file) < int64_t(text.size()))
            throw FileError(ENOSPC, file);
        while (!text.empty()) text.remove_prefix(size_t(Check(write(handle, text.data(), text.size()))));
    }
    void Truncate(size_t length) const { Check(ftruncate(handle, off_t(length))); }
    void Sync() const { Check(fsync(handle)); }
    // Others locking it wait until this one is closed. Some network folders don't support that.
    void Lock() const { flock(handle, LOCK_EX); }

private:
    const fs::path file;
    const int handle;

    ssize_t Check(ssize_t result) const {
        if (result < 0) throw FileError(errno, file);
        return result;
    }
};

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

std::string Files::Read(const fs::path& file, size_t most) {
    OpenFile source(file, O_RDONLY);
    std::string text = source.Read(0, std::min(most, source.Length()));
    if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);
    return text;
}

std::vector<std::string> Files::ReadLines(const fs::path& file) {
    const std::string text = Read(file);
    std::vector<std::string> lines;
    for (size_t begin = 0, end; begin < text.size(); begin = end + 1) {
        end = std::min(text.find('\n', begin), text.size());
        bool hasReturn = end > begin && text[end - 1] == '\r';
        lines.push_back(text.substr(begin, end - begin - hasReturn));
    }
    return lines;
}

void Files::Write(const fs::path& file, std::string text) {
    std::vector<NewText> texts{{file, std::move(text)}};
    Write(texts);
    if (texts.front().error) throw *texts.front().error;
}

void Files::Write(std::vector<NewText>& texts) {
    const auto attempt = [&texts](auto step) {
        for (NewText& one : texts) {
            fs::path beside = one.file;
            beside += ".new";
            try {
                if (!one.error) step(one, beside);
            } catch (const FileError& error) {
                one.error = error;
                unlink(beside.c_str());
            }
        }
    };
    try {
        const OpenFile folder(fs::absolute(texts.front().file).parent_path(), O_RDONLY | O_DIRECTORY);
        folder.Lock(); // another app on this data would write the same ".new" files
        attempt([](const NewText& one, const fs::path& beside) {
            OpenFile target(beside, O_WRONLY | O_CREAT | O_TRUNC);
            target.Write(one.text);
            target.Sync(); // or a power cut could leave an empty file with the final name
        });
        attempt([](const NewText& one, const fs::path& beside) {
            if (rename(beside.c_str(), one.file.c_str()) < 0) throw FileError(errno, one.file);
        });
        folder.Sync();
    } catch (const FileError& error) { // folder error
        for (NewText& one : texts) one.error = error;
    }
}

void Files::AppendLine(const fs::path& file, std::string_view line) {
    OpenFile target(file, O_RDWR | O_CREAT | O_APPEND);
    size_t length = target.Length();
    // A crash may have cut off the last line: don't append to it.
    bool isCut = length > 0 && target.Read(length - 1, 1) != "\n";
    try {
        target.Write((isCut ? "\n" : "") + std::string(line) + "\n");
    } catch (const FileError&) {
        target.Truncate(length);
        throw;
    }
}

#include "engine/assets/Bundle.h"

#include "engine/base/Text.h"

#include <algorithm>
#include <fstream>
#include <iterator>
#include <map>
#include <set>
#include <string>
#include <sys/stat.h>
#include <tuple>

namespace fs = std::filesystem;

namespace {

const std::set<std::string> textEndings{".css", ".glsl", ".json", ".txt", ".xml"};

fs::path BundleIn(const fs::path& folder) { return folder / "Bundle"; }

uint64_t ChecksumOf(std::string_view bytes) {
    static constexpr uint64_t FnvPrime = 0x100000001b3;
    uint64_t sum = bytes.size();
    for (const char byte : bytes) sum = (sum ^ uint8_t(byte)) * FnvPrime;
    return sum;
}

// Everything after the first line, which is its checksum; empty if they don't match.
std::string ReadBundle(const fs::path& folder) {
    std::ifstream file(BundleIn(folder), std::ios::binary);
    std::string checksum;
    std::getline(file, checksum);
    std::string content(std::istreambuf_iterator<char>(file), {});
    return checksum == std::to_string(ChecksumOf(content)) ? content : std::string();
}

// Text files are stored whole. Pictures only need their start, which contains their size, and other files
// only their name.
std::string BytesToStore(const fs::path& file) {
    const std::string ending = file.extension();
    const bool isText = textEndings.contains(ending), isPicture = ending == ".png";
    if (!isText && !isPicture) return {};
    std::uintmax_t length = fs::file_size(file);
    if (isPicture) length = std::min(length, Bundle::PictureHeaderBytes);
    std::string bytes(length, '\0');
    std::ifstream(file, std::ios::binary).read(bytes.data(), std::streamsize(length));
    return bytes;
}

// Each file is stored as a line with its path, a line with its number of bytes, and those bytes.
std::string PackFiles(const fs::path& folder) {
    std::map<std::string, fs::path> files; // sorted by path
    for (auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file() && entry.path() != BundleIn(folder))
            files.emplace(entry.path().lexically_relative(folder), entry.path());
    std::string content;
    for (auto& [path, file] : files) {
        const std::string bytes = BytesToStore(file);
        content += path + '\n' + std::to_string(bytes.size()) + '\n' + bytes;
    }
    return content;
}

// Removes the first line from the text and returns it.
std::string_view TakeLine(std::string_view& text) {
    const std::string_view line = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(line.size() + 1, text.size()));
    return line;
}

// The files in what PackFiles returned, as views into it.
std::vector<Bundle::File> ParseFiles(std::string_view content) {
    std::vector<Bundle::File> files;
    while (!content.empty()) {
        const std::string_view path = TakeLine(content);
        const std::string_view lengthLine = TakeLine(content);
        int64_t length = 0;
        ParseNumber(lengthLine, length);
        const std::string_view bytes = content.substr(0, size_t(length));
        content.remove_prefix(bytes.size());
        files.push_back({path, bytes});
    }
    return files;
}

class OpenBundle {
public:
    void Open(const fs::path& newFolder) {
        folder = newFolder;
        version = VersionOnDisk();
        content = ReadBundle(folder);
        files = ParseFiles(content);
    }
    const fs::path& Folder() const { return folder; }
    const std::vector<Bundle::File>& Files() {
        if (version != VersionOnDisk()) Open(folder); // the content was rebuilt while the app was open
        return files;
    }

private:
    // The inode tells apart two files written within the same clock tick.
    using Version = std::tuple<ino_t, time_t, long>;
    Version VersionOnDisk() const {
        struct stat file{};
        stat(BundleIn(folder).c_str(), &file);
        return {file.st_ino, file.st_mtim.tv_sec, file.st_mtim.tv_nsec};
    }

    fs::path folder;
    Version version;
    std::string content;
    std::vector<Bundle::File> files; // views into the content
};
OpenBundle current;

const Bundle::File* FindFile(std::string_view path) {
    const auto& files = current.Files();
    const auto file = std::ranges::lower_bound(files, path, {}, &Bundle::File::path);
    const bool exists = file != files.end() && file->path == path;
    return exists ? &*file : nullptr;
}

} // namespace

void Bundle::Write(const fs::path& folder) {
    const std::string content = PackFiles(folder);
    const fs::path unfinished = folder / "Bundle.part";
    std::ofstream stream(unfinished, std::ios::binary);
    stream << ChecksumOf(content) << '\n' << content;
    stream.close();
    std::error_code ignored; // without a Bundle, everything is read from the files themselves
    if (stream)
        fs::rename(unfinished, BundleIn(folder), ignored);
    else
        fs::remove(unfinished, ignored);
}

void Bundle::Remove(const fs::path& folder) {
    std::error_code ignored; // there may be no Bundle
    fs::remove(BundleIn(folder), ignored);
}

bool Bundle::IsWholeIn(const fs::path& folder) { return !ReadBundle(folder).empty(); }

void Bundle::Open(const fs::path& folder) { current.Open(folder); }

const std::vector<Bundle::File>& Bundle::Files() { return current.Files(); }

std::vector<std::string_view> Bundle::NamesIn(const std::string& folder) {
    const std::string prefix = folder + '/';
    const auto& files = Files();
    std::vector<std::string_view> names;
    const auto first = std::ranges::lower_bound(files, std::string_view(prefix), {}, &File::path);
    for (auto file = first; file != files.end() && file->path.starts_with(prefix); ++file) {
        const std::string_view name = file->path.substr(prefix.size());
        const bool isInSubfolder = name.find('/') != name.npos;
        if (!isInSubfolder) names.push_back(name);
    }
    return names;
}

std::optional<std::string_view> Bundle::Find(const fs::path& file) {
    const std::string folder = current.Folder() / ""; // with a trailing slash
    const std::string_view fullPath = file.native();
    if (!fullPath.starts_with(folder)) return std::nullopt;
    const File* found = FindFile(fullPath.substr(folder.size()));
    // For a sound, for example, the Bundle only has the name, so the caller reads the file itself.
    const bool hasBytes = found && !found->bytes.empty();
    return hasBytes ? std::optional(found->bytes) : std::nullopt;
}

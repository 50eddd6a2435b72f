#include "engine/assets/Bundle.h"

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <map>
#include <set>
#include <string>
#include <sys/stat.h>
#include <tuple>

namespace fs = std::filesystem;

namespace {

const std::set<std::string> texts{".css", ".glsl", ".json", ".txt", ".xml"};

fs::path FileIn(const fs::path& folder) { return folder / "Bundle"; }

uint64_t ChecksumOf(std::string_view bytes) {
    uint64_t sum = bytes.size();
    for (const char byte : bytes) sum = (sum ^ uint8_t(byte)) * 0x100000001b3;
    return sum;
}

// Everything after the first line, which is its checksum; empty if they don't match.
std::string ReadWhole(const fs::path& folder) {
    std::ifstream file(FileIn(folder), std::ios::binary);
    std::string checksum;
    std::getline(file, checksum);
    std::string whole(std::istreambuf_iterator<char>(file), {});
    return checksum == std::to_string(ChecksumOf(whole)) ? whole : std::string();
}

// Whole text files, the start of pictures, nothing from other files.
std::string KnownOf(const fs::path& file) {
    const std::string ending = file.extension();
    const bool isText = texts.contains(ending);
    if (!isText && ending != ".png") return {};
    const std::uintmax_t size = fs::file_size(file);
    std::string bytes(isText ? size : std::min(size, Bundle::PictureBytes), '\0');
    std::ifstream(file, std::ios::binary).read(bytes.data(), std::streamsize(bytes.size()));
    return bytes;
}

class OpenBundle {
public:
    void Open(const fs::path& of) {
        folder = of;
        written = Mark();
        whole = ReadWhole(folder);
        files.clear();
        for (size_t at = 0; at < whole.size();) {
            const size_t endOfPath = whole.find('\n', at), endOfLength = whole.find('\n', endOfPath + 1);
            const size_t length = std::strtoull(&whole[endOfPath + 1], nullptr, 10);
            const std::string_view all = whole;
            files.push_back({all.substr(at, endOfPath - at), all.substr(endOfLength + 1, length)});
            at = endOfLength + 1 + length;
        }
    }
    const fs::path& Folder() const { return folder; }
    const std::vector<Bundle::File>& Files() {
        if (written != Mark()) Open(folder); // the content was rebuilt while the app was open
        return files;
    }

private:
    fs::path folder;
    std::tuple<ino_t, time_t, long> written;
    std::string whole;
    std::vector<Bundle::File> files;

    // The inode tells apart two files written within the same clock tick.
    decltype(written) Mark() const {
        struct stat file{};
        stat(FileIn(folder).c_str(), &file);
        return {file.st_ino, file.st_mtim.tv_sec, file.st_mtim.tv_nsec};
    }
};
OpenBundle current;

const Bundle::File* FindFile(std::string_view path) {
    const auto& files = current.Files();
    const auto file = std::ranges::lower_bound(files, path, {}, &Bundle::File::path);
    return file != files.end() && file->path == path ? &*file : nullptr;
}

} // namespace

// For each file: a line with its path, a line with the number of bytes stored, and those bytes.
void Bundle::Write(const fs::path& folder) {
    std::map<std::string, fs::path> files;
    for (auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file() && entry.path() != FileIn(folder))
            files.emplace(entry.path().lexically_relative(folder), entry.path());
    std::string whole;
    for (auto& [path, place] : files) {
        const std::string bytes = KnownOf(place);
        whole += path + '\n' + std::to_string(bytes.size()) + '\n' + bytes;
    }
    const fs::path part = FileIn(folder) += ".part";
    std::ofstream file(part, std::ios::binary);
    file << ChecksumOf(whole) << '\n' << whole;
    file.close();
    std::error_code failed;
    if (file)
        fs::rename(part, FileIn(folder), failed);
    else
        fs::remove(part, failed);
}

void Bundle::Remove(const fs::path& folder) {
    std::error_code isMissing;
    fs::remove(FileIn(folder), isMissing);
}

bool Bundle::IsWholeIn(const fs::path& folder) { return !ReadWhole(folder).empty(); }

void Bundle::Open(const fs::path& folder) { current.Open(folder); }

const std::vector<Bundle::File>& Bundle::Files() { return current.Files(); }

std::vector<std::string_view> Bundle::NamesIn(const std::string& folder) {
    const std::string before = folder + '/';
    const auto& files = Files();
    std::vector<std::string_view> names;
    for (auto file = std::ranges::lower_bound(files, std::string_view(before), {}, &File::path);
         file != files.end() && file->path.starts_with(before); ++file)
        if (const auto name = file->path.substr(before.size()); name.find('/') == name.npos)
            names.push_back(name);
    return names;
}

std::optional<std::string_view> Bundle::Find(const fs::path& file) {
    const fs::path folder = current.Folder() / ""; // with a trailing slash
    if (!file.native().starts_with(folder.native())) return std::nullopt;
    const File* found = FindFile(std::string_view(file.native()).substr(folder.native().size()));
    return found && !found->bytes.empty() ? std::optional(found->bytes) : std::nullopt;
}

#include "engine/packages/PackageFile.h"

#include "engine/store/Files.h"

#include <cstdlib>
#include <cstring>
#include <fstream>

namespace fs = std::filesystem;

namespace {

// The header before each file in the archive. The file follows, padded to whole blocks.
struct Header {
    char name[100], rights[24], size[12], time[12], sum[8], kind, link[100], mark[5], rest[250];

    bool IsValid() const {
        return std::memcmp(mark, "ustar", sizeof mark) == 0 && !std::memchr(size, '-', sizeof size);
    }
    bool IsFile() const { return kind == '0' || kind == '\0'; }
    std::string Name() const { return {name, strnlen(name, sizeof name)}; }
    size_t Size() const { return std::strtoull(std::string(size, sizeof size).c_str(), nullptr, 8); }
};
constexpr size_t Block = 512;
static_assert(sizeof(Header) == Block);

bool Read(std::istream& stream, Header& header) {
    return stream.read(reinterpret_cast<char*>(&header), sizeof header) && header.IsValid();
}

} // namespace

std::unique_ptr<PackageFile> PackageFile::Open(const std::string& name) {
    const fs::path file = Files::DataFolder() / name;
    std::ifstream stream(file, std::ios::binary);
    Header first;
    if (!Read(stream, first)) return nullptr;
    return std::unique_ptr<PackageFile>(new PackageFile(file));
}

PackageFile::PackageFile(const fs::path& file) : archive(file), unpacked(fs::path(file).concat(".unpacked")) {
    fs::create_directories(unpacked);
}

PackageFile::~PackageFile() {
    std::error_code ignored;
    fs::remove_all(unpacked, ignored);
}

std::optional<ResourceFile> PackageFile::Unpack(const std::string& name) const {
    std::ifstream stream(archive, std::ios::binary);
    for (Header header; Read(stream, header);) {
        const auto begin = stream.tellg();
        if (!header.IsFile() || header.Name() != name) {
            stream.seekg(std::streamoff((header.Size() + Block - 1) / Block * Block), std::ios::cur);
            continue;
        }
        // Named by its position in the archive, since outside names can't be trusted.
        const fs::path place = unpacked / (std::to_string(begin) + fs::path(name).extension().string());
        std::ofstream copy(place, std::ios::binary);
        std::vector<char> part(1 << 16);
        size_t left = header.Size();
        while (left > 0 && stream.read(part.data(), std::streamsize(std::min(left, part.size())))) {
            copy.write(part.data(), stream.gcount());
            left -= size_t(stream.gcount());
        }
        if (left > 0 || !copy.flush()) return std::nullopt; // truncated, or disk full
        return ResourceFile{name, place};
    }
    return std::nullopt;
}

#include "engine/packages/PackageFile.h"

#include "engine/store/Files.h"

#include <cstdlib>
#include <cstring>
#include <fstream>

namespace fs = std::filesystem;

namespace {

constexpr size_t BlockSize = 512;

// A file's header in the archive, with its numbers in octal. The file follows, padded to whole blocks.
struct Header {
    char name[100], modeAndOwner[24], size[12], modified[12], checksum[8], type, linkName[100], magic[5],
        rest[250];

    bool IsValid() const {
        const bool isNegative = std::memchr(size, '-', sizeof size);
        return std::memcmp(magic, "ustar", sizeof magic) == 0 && !isNegative;
    }
    bool IsFile() const { return type == '0' || type == '\0'; }
    std::string Name() const { return {name, strnlen(name, sizeof name)}; }
    size_t Size() const { return std::strtoull(std::string(size, sizeof size).c_str(), nullptr, 8); }
    size_t PaddedSize() const { return (Size() + BlockSize - 1) / BlockSize * BlockSize; }
};
static_assert(sizeof(Header) == BlockSize);

bool Read(std::istream& stream, Header& header) {
    return stream.read(reinterpret_cast<char*>(&header), sizeof header) && header.IsValid();
}

// False if the stream ends too early or the disk is full.
bool Copy(std::istream& stream, size_t size, const fs::path& target) {
    std::ofstream copy(target, std::ios::binary);
    std::vector<char> part(1 << 16);
    while (size > 0) {
        const size_t length = std::min(size, part.size());
        if (!stream.read(part.data(), std::streamsize(length))) return false;
        copy.write(part.data(), std::streamsize(length));
        size -= length;
    }
    return bool(copy.flush());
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
    Header header;
    while (Read(stream, header)) {
        if (!header.IsFile() || header.Name() != name) {
            stream.seekg(std::streamoff(header.PaddedSize()), std::ios::cur);
            continue;
        }
        // Named by its position in the archive, since outside names can't be trusted.
        const std::string position = std::to_string(stream.tellg());
        const fs::path copy = unpacked / (position + fs::path(name).extension().string());
        if (!Copy(stream, header.Size(), copy)) return std::nullopt;
        return ResourceFile{name, copy};
    }
    return std::nullopt;
}

#include "engine/net/PartFile.h"

#include "engine/store/DiskSpace.h"

#include <set>

namespace fs = std::filesystem;

static std::set<fs::path> openParts;

PartFile::PartFile(fs::path file) : finalPath(std::move(file)), partPath(finalPath) {
    partPath += ".part";
    while (openParts.contains(partPath)) partPath += ".part"; // two requests may write the same file
    openParts.insert(partPath);
    part.open(partPath, std::ios::binary);
}

PartFile::~PartFile() {
    part.close();
    std::error_code ignored; // Commit has usually renamed the part already
    fs::remove(partPath, ignored);
    openParts.erase(partPath);
}

bool PartFile::Write(std::string_view bytes) {
    if (!DiskSpace::Fits(partPath, int64_t(bytes.size()))) return false;
    part.write(bytes.data(), std::streamsize(bytes.size()));
    return !part.fail();
}

bool PartFile::Commit() {
    part.close();
    if (part.fail()) return false;
    std::error_code error;
    fs::rename(partPath, finalPath, error);
    return !error;
}

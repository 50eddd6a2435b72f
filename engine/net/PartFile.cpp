#include "engine/net/PartFile.h"

#include "engine/store/DiskSpace.h"

#include <set>

namespace fs = std::filesystem;

static std::set<fs::path> beingWritten; // two requests may write the same file

PartFile::PartFile(fs::path file) : place(std::move(file)), beside(place) {
    do beside += ".part";
    while (!beingWritten.insert(beside).second);
    part.open(beside, std::ios::binary);
}

PartFile::~PartFile() {
    part.close();
    std::error_code ignored; // it has usually been renamed already
    remove(beside, ignored);
    beingWritten.erase(beside);
}

bool PartFile::Write(std::string_view bytes) {
    return DiskSpace::Fits(beside, int64_t(bytes.size())) &&
           part.write(bytes.data(), std::streamsize(bytes.size()));
}

bool PartFile::Commit() {
    part.close();
    std::error_code failed;
    if (part) rename(beside, place, failed);
    return part && !failed;
}

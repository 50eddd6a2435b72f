#include "engine/net/PartFile.h"

#include "engine/store/DiskSpace.h"

#include <set>

namespace fs = std::filesystem;

static std::set<fs::path> beingWritten;

static fs::path Beside(const fs::path& file) { return file.string() + ".part"; }
static fs::path VersionOf(const fs::path& part) { return part.string() + ".version"; }

static bool Remove(const fs::path& part) {
    std::error_code ignored; // mostly there is none
    remove(VersionOf(part), ignored);
    return remove(part, ignored);
}

int64_t PartFile::BytesKept(const fs::path& file) {
    std::error_code error;
    const auto size = file_size(Beside(file), error);
    return error ? 0 : int64_t(size);
}

// One that is being written makes no room. Its writer drops it once the device is full.
bool PartFile::Forget(const fs::path& file) {
    return !beingWritten.contains(Beside(file)) && Remove(Beside(file));
}

// Two requests may write the same file. Only the first one keeps its part.
PartFile::PartFile(fs::path file, bool isKept)
    : place(std::move(file)), beside(Beside(place)), keeps(isKept) {
    for (; !beingWritten.insert(beside).second; keeps = false) beside = Beside(beside);
    std::error_code error;
    const auto size = file_size(beside, error);
    if (!keeps || error || !std::getline(std::ifstream(VersionOf(beside)), version)) return;
    begun = int64_t(size);
}

PartFile::~PartFile() {
    part.close();
    if (!keeps) Remove(beside);
    beingWritten.erase(beside);
}

bool PartFile::BeginAnew(const std::string& newVersion, int64_t bytes) {
    if (!DiskSpace::Fits(beside, bytes - begun)) return false; // what has begun gives way
    begun = 0;
    std::error_code ignored; // mostly there is none
    remove(VersionOf(beside), ignored);
    part.open(beside, std::ios::binary);
    keeps = keeps && !newVersion.empty();
    if (keeps) std::ofstream(VersionOf(beside)) << newVersion;
    return part.is_open();
}

bool PartFile::GoOn(int64_t bytes) {
    if (!DiskSpace::Fits(beside, bytes)) return false;
    part.open(beside, std::ios::binary | std::ios::app);
    return part.is_open();
}

bool PartFile::Write(std::string_view bytes) {
    if (DiskSpace::Fits(beside, int64_t(bytes.size())) &&
        part.write(bytes.data(), std::streamsize(bytes.size())))
        return true;
    Drop(); // it only takes room
    return false;
}

bool PartFile::TakePlace() {
    part.close();
    Drop();
    std::error_code failed;
    if (part) rename(beside, place, failed);
    return part && !failed;
}

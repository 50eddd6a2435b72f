#include "engine/store/DiskSpace.h"

#include "engine/store/Files.h"

#include <algorithm>
#include <limits>

namespace fs = std::filesystem;

static int64_t BytesIn(const fs::path& folder) {
    int64_t bytes = 0;
    std::error_code error; // files may disappear meanwhile
    fs::recursive_directory_iterator entry(folder, error);
    const fs::recursive_directory_iterator end;
    while (!error && entry != end) {
        std::error_code sizeError;
        const auto size = entry->file_size(sizeError);
        if (!sizeError) bytes += int64_t(size);
        entry.increment(error);
    }
    return bytes;
}

int64_t DiskSpace::Free(const fs::path& file) {
    std::error_code error;
    const auto disk = fs::space(fs::absolute(file).parent_path(), error);
    // If the free space is unknown, writing simply has to be tried.
    const int64_t unlimited = std::numeric_limits<int64_t>::max();
    const int64_t free = error ? unlimited : int64_t(disk.available);
    if (simulatedSize > 0) return std::min(free, simulatedSize - BytesIn(Files::DataFolder()));
    return free;
}

bool DiskSpace::Fits(const fs::path& file, int64_t bytes) { return Free(file) - bytes >= Reserve; }

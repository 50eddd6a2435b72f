#include "engine/store/DiskSpace.h"

#include "engine/store/Files.h"

#include <algorithm>
#include <limits>

namespace fs = std::filesystem;

static int64_t Used(const fs::path& folder) {
    int64_t bytes = 0;
    std::error_code error; // files may disappear meanwhile
    for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error)) {
        std::error_code isGone;
        if (const auto size = entry->file_size(isGone); !isGone) bytes += int64_t(size);
    }
    return bytes;
}

int64_t DiskSpace::Free(const fs::path& file) {
    std::error_code error;
    const auto disk = fs::space(fs::absolute(file).parent_path(), error);
    const int64_t free = error ? std::numeric_limits<int64_t>::max() : int64_t(disk.available);
    return simulatedSize > 0 ? std::min(free, simulatedSize - Used(Files::DataFolder())) : free;
}

bool DiskSpace::Fits(const fs::path& file, int64_t bytes) { return Free(file) - bytes >= Reserve; }

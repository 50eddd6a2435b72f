// DiskSpace: the space left for saved data. A reserve is kept for irreplaceable data, such as a child's
// progress: before writing anything else, check that it fits without using the reserve.
#pragma once

#include <cstdint>
#include <filesystem>

class DiskSpace {
public:
    static constexpr int64_t Reserve = 1 << 20; // bytes

    static bool Fits(const std::filesystem::path& file, int64_t bytes);

    // Simulates a small device whose data folder can't hold more than this many bytes.
    static inline int64_t simulatedSize = 0; // 0: limited only by the disk
    // In bytes, including the reserve.
    static int64_t Free(const std::filesystem::path& file);
};

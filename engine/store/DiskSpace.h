// DiskSpace: the room that is left for lasting data. A reserve of it belongs to what nobody can bring back,
// such as a child's progress: whatever else is written asks first whether it fits beside the reserve.
#pragma once

#include <cstdint>
#include <filesystem>

class DiskSpace {
public:
    static constexpr int64_t Reserve = 1 << 20; // bytes

    static bool Fits(const std::filesystem::path& file, int64_t bytes);

    // A small device can be pretended, whose folder for lasting data holds no more bytes than these.
    static inline int64_t pretended = 0; // 0: it is as large as the disk
    static int64_t Free(const std::filesystem::path& file);
};

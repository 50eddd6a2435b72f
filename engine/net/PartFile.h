// PartFile: a file while it comes. It lies beside its place until it is whole, and always leaves the reserve
// of DiskSpace alone.
//
// A part can be kept when the rest doesn't come. The next PartFile for the same place then knows what to ask
// the server for.
#pragma once

#include <cstdint>
#include <filesystem>
#include <fstream>
#include <string>

class PartFile {
public:
    PartFile(std::filesystem::path file, bool isKept);
    ~PartFile();
    PartFile(const PartFile&) = delete;
    static int64_t BytesKept(const std::filesystem::path& file);
    static bool Forget(const std::filesystem::path& file); // the part that was kept of it, if there is one

    // Bytes that are here already, and the server's name for the version of which they are.
    int64_t Begun() const { return begun; }
    const std::string& Version() const { return version; }

    bool IsOpen() const { return part.is_open(); }
    // These fail if there is no room, or no folder. `bytes` are still to come.
    bool BeginAnew(const std::string& newVersion, int64_t bytes);
    bool GoOn(int64_t bytes);
    bool Write(std::string_view bytes);
    bool TakePlace();
    void Drop() { keeps = false; } // the part is of no use

private:
    const std::filesystem::path place;
    std::filesystem::path beside;
    std::ofstream part;
    bool keeps;
    int64_t begun = 0;
    std::string version;
};

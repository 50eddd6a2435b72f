#include "engine/store/LogFile.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/store/DiskSpace.h"
#include "engine/store/Files.h"

#include <algorithm>
#include <fmt/chrono.h>

namespace fs = std::filesystem;

static fs::path file;

static void Write(const std::string& line) {
    if (!DiskSpace::Fits(file, int64_t(line.size()))) return;
    try {
        Files::AppendLine(file, line);
        if (fs::file_size(file) > LogFile::MaxFileSize) fs::rename(file, file.string() + ".old");
    } catch (const std::system_error&) {} // logging it would also fail
}

void LogFile::Begin(const fs::path& newFile) {
    file = newFile;
    Write(fmt::format("--- {:%Y-%m-%d %H:%M} UTC ---", fmt::gmtime(Clock::UnixSeconds())));
    // Static, so that beginning another file doesn't add a second handler.
    [[maybe_unused]] static const HandlerId listening = Log::Written.Add([](LogKind kind, std::string text) {
        std::ranges::replace(text, '\n', ' ');
        Write(Log::Line(kind, text));
    });
}

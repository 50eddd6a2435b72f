#include "tools/content_build/Job.h"
#include "engine/base/Text.h"
#include <algorithm>
#include <exception>
#include <fmt/format.h>
#include <fstream>
#include <optional>
#include <sstream>

namespace fs = std::filesystem;

std::string Job::Read(const fs::path& file) {
    DependOn(file);
    std::ostringstream content;
    if (!(content << std::ifstream(file, std::ios::binary).rdbuf()))
        throw Broken(file, "is empty or cannot be read");
    return content.str();
}

void Job::Write(std::string_view content) const {
    std::ofstream stream(product, std::ios::binary);
    if (!stream.write(content.data(), std::streamsize(content.size())).flush())
        throw Broken(product, "cannot be written");
}

void Job::DependOn(const fs::path& file) {
    std::error_code isMissing;
    inputs[file] = fs::last_write_time(file, isMissing).time_since_epoch().count();
}

fs::path FindInContent(const fs::path& source, const fs::path& path) {
    for (auto folder = fs::absolute(source).parent_path(); folder.has_relative_path();
         folder = folder.parent_path())
        for (auto& candidate : {folder / path, folder / "content" / path})
            if (exists(candidate)) return candidate;
    return path;
}

void EachLine(const fs::path& file, std::string_view content,
              const std::function<void(std::string_view name, std::string_view text)>& onLine) {
    std::optional<Broken> firstError;
    for (std::string_view wholeLine : Split(content, '\n')) {
        const auto text = Trim(wholeLine);
        if (text.empty() || text.starts_with('#')) continue;
        const auto colon = text.find(':');
        try {
            if (colon == text.npos || colon == 0) throw std::invalid_argument("a line is \"name: text\"");
            onLine(Trim(text.substr(0, colon)), Trim(text.substr(colon + 1)));
        } catch (const Broken& error) { // already names the file
            if (!firstError) firstError = error;
        } catch (const std::exception& error) {
            const auto offset = size_t(wholeLine.data() - content.data());
            if (!firstError) firstError.emplace(file, content, offset, error.what());
        }
    }
    if (firstError) throw *firstError;
}

size_t LineAt(std::string_view content, size_t offset) {
    return 1 + size_t(std::ranges::count(content.substr(0, offset), '\n'));
}

Broken::Broken(const fs::path& file, const std::string& text)
    : std::runtime_error(fmt::format("{}: {}", file.string(), text)) {}

Broken::Broken(const fs::path& file, std::string_view content, size_t offset, const std::string& text)
    : std::runtime_error(fmt::format("{}:{}: {}", file.string(), LineAt(content, offset), text)) {}

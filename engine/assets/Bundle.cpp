#include "engine/assets/Bundle.h"

#include <algorithm>
#include <fstream>
#include <iterator>
#include <set>
#include <string>
#include <unordered_map>

namespace fs = std::filesystem;

namespace {

const std::set<std::string> texts{".css", ".glsl", ".json", ".txt", ".xml"};

struct Piece {
    int64_t changed;
    std::string_view bytes;
};
std::string whole;
std::unordered_map<std::string, Piece> pieces; // by the place of their file

fs::path FileIn(const fs::path& folder) { return folder / "Bundle"; }

int64_t TimeOf(const fs::path& file) {
    std::error_code isMissing;
    return fs::last_write_time(file, isMissing).time_since_epoch().count();
}

} // namespace

bool Bundle::IsIn(const fs::path& folder) { return fs::exists(FileIn(folder)); }

// Each piece is a line with its path, a line with its time and its length, and its bytes.
void Bundle::Write(const fs::path& folder) {
    const fs::path part = FileIn(folder) += ".part";
    std::ofstream all(part, std::ios::binary);
    for (auto& entry : fs::recursive_directory_iterator(folder)) {
        const std::string ending = entry.path().extension();
        const bool isText = texts.contains(ending);
        if (!entry.is_regular_file() || (!isText && ending != ".png")) continue;
        std::string bytes(isText ? entry.file_size() : std::min(entry.file_size(), PictureBytes), '\0');
        std::ifstream(entry.path(), std::ios::binary).read(bytes.data(), std::streamsize(bytes.size()));
        all << entry.path().lexically_relative(folder).string() << '\n'
            << TimeOf(entry.path()) << ' ' << bytes.size() << '\n'
            << bytes;
    }
    all.close();
    std::error_code failed;
    if (all)
        fs::rename(part, FileIn(folder), failed);
    else
        fs::remove(part, failed);
}

void Bundle::Open(const fs::path& folder) {
    pieces.clear();
    std::ifstream file(FileIn(folder), std::ios::binary);
    whole.assign(std::istreambuf_iterator<char>(file), {});
    for (size_t at = 0; at < whole.size();) {
        const size_t endOfPath = whole.find('\n', at), endOfNumbers = whole.find('\n', endOfPath + 1);
        if (endOfPath == whole.npos || endOfNumbers == whole.npos) return;
        char* end = nullptr;
        const int64_t changed = std::strtoll(&whole[endOfPath + 1], &end, 10);
        const size_t length = std::strtoull(end, nullptr, 10), begin = endOfNumbers + 1;
        if (length > whole.size() - begin) return; // it was cut short
        const fs::path path = folder / whole.substr(at, endOfPath - at);
        pieces[path] = {changed, std::string_view(whole).substr(begin, length)};
        at = begin + length;
    }
}

std::optional<std::string_view> Bundle::Find(const fs::path& file) {
    const auto piece = pieces.find(file);
    if (piece == pieces.end() || piece->second.changed != TimeOf(file)) return std::nullopt;
    return piece->second.bytes;
}

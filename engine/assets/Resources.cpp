#include "engine/assets/Resources.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"

#include <algorithm>
#include <fstream>
#include <iterator>

namespace fs = std::filesystem;

namespace {
fs::path root = "content";
std::vector<void (*)()> caches;

// Paths in small letters, for callers that spell a folder in several ways.
std::unordered_map<std::string, std::string>& Spellings() {
    static std::unordered_map<std::string, std::string> spellings;
    if (!spellings.empty()) return spellings;
    std::error_code error;
    for (auto& entry : fs::recursive_directory_iterator(root, error)) {
        std::string path = entry.path().lexically_relative(root).generic_string();
        spellings.emplace(LowerAscii(path), path);
    }
    return spellings;
}
} // namespace

std::string ResourceFile::Text() const {
    std::ifstream stream(place, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(stream), {});
}

void Resources::SetFolder(const fs::path& folder) {
    root = folder;
    Forget();
}

const fs::path& Resources::Folder() { return root; }

std::optional<ResourceFile> Resources::Find(const std::string& path, const char* endings) {
    std::error_code error;
    for (auto ending : Words(endings))
        if (std::string file = path + std::string(ending); fs::is_regular_file(root / file, error))
            return ResourceFile{file, root / file};
    for (auto ending : Words(endings))
        if (auto found = Spellings().find(LowerAscii(path) + std::string(ending)); found != Spellings().end())
            return ResourceFile{found->second, root / found->second};
    return std::nullopt;
}

std::vector<std::string> Resources::NamesIn(const std::string& folder) {
    std::vector<std::string> names;
    std::error_code error;
    for (auto& entry : fs::directory_iterator(root / folder, error))
        if (entry.is_regular_file()) names.push_back(entry.path().stem().string());
    std::sort(names.begin(), names.end());
    names.erase(std::unique(names.begin(), names.end()), names.end());
    return names;
}

void Resources::Forget() {
    for (auto clear : caches) clear();
    Spellings().clear();
}

void Resources::OnForget(void (*clear)()) { caches.push_back(clear); }

void Resources::ReportBroken(const ResourceFile& file, const char* what) {
    Log::Error("{}: {}", file.path, what);
}

std::shared_ptr<std::string> AssetKind<std::string>::Load(const ResourceFile& file) {
    return std::make_shared<std::string>(file.Text());
}

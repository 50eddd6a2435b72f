#include "engine/assets/Resources.h"

#include "engine/assets/Bundle.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

#include <algorithm>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

namespace {
fs::path root = "content", second;
std::vector<void (*)()> caches;

// Paths in small letters, for callers that spell a folder in several ways.
std::unordered_map<std::string, ResourceFile>& Spellings() {
    static std::unordered_map<std::string, ResourceFile> spellings;
    if (!spellings.empty()) return spellings;
    std::error_code error;
    for (const fs::path& folder : {root, second})
        for (auto& entry : fs::recursive_directory_iterator(folder, error)) {
            std::string path = entry.path().lexically_relative(folder).generic_string();
            spellings.emplace(LowerAscii(path), ResourceFile{path, entry.path()});
        }
    return spellings;
}
} // namespace

std::string ResourceFile::Text() const {
    if (const auto bundled = Bundle::Find(place)) return std::string(*bundled);
    std::ostringstream text;
    text << std::ifstream(place, std::ios::binary).rdbuf(); // all at once, not letter by letter
    return std::move(text).str();
}

void Resources::SetFolder(const fs::path& folder) {
    root = folder;
    second.clear();
    Bundle::Open(folder);
    Forget();
}

void Resources::SetSecondFolder(const fs::path& folder) {
    second = folder;
    FilesChanged();
}

void Resources::FilesChanged() { Spellings().clear(); }

const fs::path& Resources::Folder() { return root; }

std::optional<ResourceFile> Resources::Find(const std::string& path, const char* endings) {
    std::error_code error;
    for (const fs::path& folder : {root, second})
        for (auto ending : Words(endings))
            if (std::string file = path + std::string(ending);
                !folder.empty() && fs::is_regular_file(folder / file, error))
                return ResourceFile{file, folder / file};
    for (auto ending : Words(endings))
        if (auto found = Spellings().find(LowerAscii(path) + std::string(ending)); found != Spellings().end())
            return found->second;
    return std::nullopt;
}

std::vector<std::string> Resources::NamesIn(const std::string& folder) {
    std::vector<std::string> names;
    std::error_code error;
    for (const fs::path& place : {root / folder, second / folder})
        for (auto& entry : fs::directory_iterator(place, error))
            if (entry.is_regular_file()) names.push_back(entry.path().stem().string());
    std::sort(names.begin(), names.end());
    names.erase(std::unique(names.begin(), names.end()), names.end());
    return names;
}

void Resources::Forget() {
    for (auto clear : caches) clear();
    FilesChanged();
}

void Resources::OnForget(void (*clear)()) { caches.push_back(clear); }

void Resources::ReportBroken(const ResourceFile& file, const char* what) {
    Log::Error("{}: {}", file.path, what);
}

std::shared_ptr<std::string> AssetKind<std::string>::Load(const ResourceFile& file) {
    return std::make_shared<std::string>(file.Text());
}

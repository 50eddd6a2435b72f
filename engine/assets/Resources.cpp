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

// Whether the Bundle lists all names in the folder.
bool IsBundled(const fs::path& folder) { return folder == root && !Bundle::Files().empty(); }

bool IsThere(const fs::path& folder, const std::string& path) {
    const bool leadsOut = path.find("../") != path.npos; // to a lesson that is still being written
    if (folder == root && !leadsOut)
        if (const auto& files = Bundle::Files(); !files.empty())
            return std::ranges::binary_search(files, std::string_view(path), {}, &Bundle::File::path);
    std::error_code error;
    return !folder.empty() && fs::is_regular_file(folder / path, error);
}

// Paths in lower case, for callers that spell folders inconsistently. Filled in when first needed.
std::unordered_map<std::string, ResourceFile> spellings;
const auto& Spellings() {
    if (!spellings.empty()) return spellings;
    for (const fs::path& folder : {root, second}) {
        const auto add = [&](const std::string& path) {
            spellings.emplace(LowerAscii(path), ResourceFile{path, folder / path});
        };
        std::error_code error;
        if (IsBundled(folder))
            for (auto& file : Bundle::Files()) add(std::string(file.path));
        else
            for (auto& entry : fs::recursive_directory_iterator(folder, error))
                add(entry.path().lexically_relative(folder).generic_string());
    }
    return spellings;
}
} // namespace

std::string ResourceFile::Text() const {
    if (const auto bundled = Bundle::Find(place)) return std::string(*bundled);
    std::ostringstream text;
    text << std::ifstream(place, std::ios::binary).rdbuf(); // all at once, not char by char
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

void Resources::FilesChanged() { spellings.clear(); }

const fs::path& Resources::Folder() { return root; }

std::optional<ResourceFile> Resources::Find(const std::string& path, const char* endings) {
    for (const fs::path& folder : {root, second})
        for (auto ending : Words(endings))
            if (std::string file = path + std::string(ending); IsThere(folder, file))
                return ResourceFile{file, folder / file};
    for (auto ending : Words(endings))
        if (auto found = Spellings().find(LowerAscii(path) + std::string(ending)); found != Spellings().end())
            return found->second;
    return std::nullopt;
}

std::vector<std::string> Resources::NamesIn(const std::string& folder) {
    std::vector<std::string> names;
    const auto add = [&](const fs::path& file) { names.push_back(file.stem()); };
    std::error_code error;
    for (const fs::path& around : {root, second}) {
        if (around.empty()) continue;
        if (IsBundled(around))
            std::ranges::for_each(Bundle::NamesIn(folder), add);
        else
            for (auto& entry : fs::directory_iterator(around / folder, error))
                if (entry.is_regular_file()) add(entry.path());
    }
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

#include "engine/assets/Resources.h"

#include "engine/assets/Bundle.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

#include <algorithm>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

namespace {
fs::path mainFolder = "content", secondFolder;
std::vector<void (*)()> cacheClearers;

// Whether the Bundle lists all names in the folder.
bool IsBundled(const fs::path& folder) { return folder == mainFolder && !Bundle::Files().empty(); }

bool Exists(const fs::path& folder, const std::string& path) {
    // The Bundle doesn't list lessons that are still being written. Their paths lead out of the folder.
    const bool leadsOut = path.find("../") != path.npos;
    if (folder == mainFolder && !leadsOut) {
        const auto& bundledFiles = Bundle::Files();
        const bool hasBundle = !bundledFiles.empty();
        if (hasBundle)
            return std::ranges::binary_search(bundledFiles, std::string_view(path), {}, &Bundle::File::path);
    }
    std::error_code error;
    return !folder.empty() && fs::is_regular_file(folder / path, error);
}

// For callers that spell folders inconsistently. Filled in when first needed.
std::unordered_map<std::string, ResourceFile> filesByLowerCasePath;
const auto& FilesByLowerCasePath() {
    if (!filesByLowerCasePath.empty()) return filesByLowerCasePath;
    for (const fs::path& folder : {mainFolder, secondFolder}) {
        const auto add = [&](const std::string& path) {
            filesByLowerCasePath.emplace(LowerAscii(path), ResourceFile{path, folder / path});
        };
        std::error_code error;
        if (IsBundled(folder))
            for (auto& file : Bundle::Files()) add(std::string(file.path));
        else
            for (auto& entry : fs::recursive_directory_iterator(folder, error))
                add(entry.path().lexically_relative(folder).generic_string());
    }
    return filesByLowerCasePath;
}
} // namespace

std::string ResourceFile::Text() const {
    if (const auto bundled = Bundle::Find(diskPath)) return std::string(*bundled);
    std::ostringstream text;
    text << std::ifstream(diskPath, std::ios::binary).rdbuf(); // all at once, not char by char
    return std::move(text).str();
}

void Resources::SetFolder(const fs::path& folder) {
    mainFolder = folder;
    secondFolder.clear();
    Bundle::Open(folder);
    Forget();
}

void Resources::SetSecondFolder(const fs::path& folder) {
    secondFolder = folder;
    FilesChanged();
}

void Resources::FilesChanged() { filesByLowerCasePath.clear(); }

const fs::path& Resources::Folder() { return mainFolder; }

std::optional<ResourceFile> Resources::Find(const std::string& path, const char* endings) {
    for (const fs::path& folder : {mainFolder, secondFolder})
        for (auto ending : Words(endings)) {
            const std::string file = path + std::string(ending);
            if (Exists(folder, file)) return ResourceFile{file, folder / file};
        }
    for (auto ending : Words(endings)) {
        const auto found = FilesByLowerCasePath().find(LowerAscii(path) + std::string(ending));
        if (found != FilesByLowerCasePath().end()) return found->second;
    }
    return std::nullopt;
}

std::vector<std::string> Resources::NamesIn(const std::string& folder) {
    std::vector<std::string> names;
    const auto add = [&](const fs::path& file) { names.push_back(file.stem()); };
    std::error_code error;
    for (const fs::path& parent : {mainFolder, secondFolder}) {
        if (parent.empty()) continue;
        if (IsBundled(parent))
            std::ranges::for_each(Bundle::NamesIn(folder), add);
        else
            for (auto& entry : fs::directory_iterator(parent / folder, error))
                if (entry.is_regular_file()) add(entry.path());
    }
    std::sort(names.begin(), names.end());
    names.erase(std::unique(names.begin(), names.end()), names.end());
    return names;
}

void Resources::Forget() {
    for (auto clear : cacheClearers) clear();
    FilesChanged();
}

void Resources::OnForget(void (*clear)()) { cacheClearers.push_back(clear); }

void Resources::ReportBroken(const ResourceFile& file, const char* what) {
    Log::Error("{}: {}", file.path, what);
}

std::shared_ptr<std::string> AssetKind<std::string>::Load(const ResourceFile& file) {
    return std::make_shared<std::string>(file.Text());
}

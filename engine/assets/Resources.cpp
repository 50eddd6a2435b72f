#include "engine/assets/Resources.h"

#include "engine/assets/Bundle.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

#include <algorithm>
#include <fstream>
#include <set>
#include <sstream>

namespace fs = std::filesystem;

namespace {
fs::path mainFolder = "content", secondFolder;
std::vector<void (*)()> cacheClearers;

// Whether this is the main folder, and the Bundle lists everything in it.
bool IsBundled(const fs::path& folder) { return folder == mainFolder && !Bundle::Files().empty(); }

bool Exists(const fs::path& folder, const std::string& path) {
    // The path of a lesson that's still being written leads out of the main folder. The Bundle doesn't list
    // it, so it's looked up on the disk.
    const bool leadsOut = path.find("../") != path.npos;
    if (folder == mainFolder && !leadsOut) {
        const auto& bundledFiles = Bundle::Files();
        if (!bundledFiles.empty())
            return std::ranges::binary_search(bundledFiles, std::string_view(path), {}, &Bundle::File::path);
    }
    std::error_code error;
    return !folder.empty() && fs::is_regular_file(folder / path, error);
}

// The relative paths of all files in mainFolder or secondFolder. Without a Bundle, the subfolders' own paths
// are included. That does no harm, since Find only looks for names with a file's ending.
std::vector<std::string> PathsIn(const fs::path& folder) {
    std::vector<std::string> paths;
    if (IsBundled(folder)) {
        for (auto& file : Bundle::Files()) paths.emplace_back(file.path);
        return paths;
    }
    std::error_code ignored; // the folder may be missing
    for (auto& entry : fs::recursive_directory_iterator(folder, ignored))
        paths.push_back(entry.path().lexically_relative(folder).generic_string());
    return paths;
}

// For callers that spell folders inconsistently. Filled in when first needed.
std::unordered_map<std::string, ResourceFile> filesByLowerCasePath;
const auto& FilesByLowerCasePath() {
    if (!filesByLowerCasePath.empty()) return filesByLowerCasePath;
    for (const fs::path& folder : {mainFolder, secondFolder})
        for (const std::string& path : PathsIn(folder))
            filesByLowerCasePath.emplace(LowerAscii(path), ResourceFile{path, folder / path});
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
    // No file has exactly this spelling, but one may have it with other capitals.
    for (auto ending : Words(endings)) {
        const auto found = FilesByLowerCasePath().find(LowerAscii(path) + std::string(ending));
        if (found != FilesByLowerCasePath().end()) return found->second;
    }
    return std::nullopt;
}

std::vector<std::string> Resources::NamesIn(const std::string& folder) {
    std::set<std::string> names; // sorted and unique, since several files may have the same stem
    for (const fs::path& parent : {mainFolder, secondFolder}) {
        if (parent.empty()) continue;
        if (IsBundled(parent)) {
            for (const fs::path file : Bundle::NamesIn(folder)) names.insert(file.stem());
            continue;
        }
        std::error_code ignored; // the folder may be missing
        for (auto& entry : fs::directory_iterator(parent / folder, ignored))
            if (entry.is_regular_file()) names.insert(entry.path().stem());
    }
    return {names.begin(), names.end()};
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

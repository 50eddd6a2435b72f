#include "engine/packages/ContentPackages.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Workers.h"
#include "engine/net/WebRequest.h"
#include "engine/store/Files.h"

#include <fmt/format.h>
#include <sodium.h>

#include <fstream>

namespace fs = std::filesystem;

namespace {

constexpr auto CatalogueName = "catalogue.json", ChecksumsName = "there.json";

std::string Checksum(const fs::path& file) {
    crypto_hash_sha256_state state;
    crypto_hash_sha256_init(&state);
    std::ifstream stream(file, std::ios::binary);
    std::vector<char> part(1 << 16);
    while (stream) {
        stream.read(part.data(), std::streamsize(part.size()));
        const auto length = size_t(stream.gcount()); // shorter at the end
        crypto_hash_sha256_update(&state, reinterpret_cast<unsigned char*>(part.data()), length);
    }
    unsigned char sum[crypto_hash_sha256_BYTES];
    crypto_hash_sha256_final(&state, sum);
    std::string text;
    for (unsigned char byte : sum) text += fmt::format("{:02x}", byte);
    return text;
}

bool LeadsOutside(const fs::path& path) {
    return path.empty() || path.is_absolute() || *path.lexically_normal().begin() == "..";
}

} // namespace

void ContentPackages::Initialize() {
    folder = Files::DataFolder() / "Packages";
    fs::create_directories(folder / "Files");
    Resources::SetSecondFolder(folder / "Files");
    if (!fs::exists(folder / CatalogueName)) return;
    try {
        FromJson(Files::Read(folder / ChecksumsName), storedChecksums);
        UseCatalogue(Files::Read(folder / CatalogueName));
    } catch (const std::exception& error) {
        Log::Warning("The catalogue of packages is fetched again: {}", error.what());
    }
}

// --- The catalogue ---

ContentPackages::Catalogue ContentPackages::ParseCatalogue(const std::string& text) {
    auto parsed = FromJson<Catalogue>(text);
    for (auto& [key, package] : parsed.packages)
        for (auto& [path, file] : package.files)
            if (LeadsOutside(path))
                throw std::runtime_error("A package names a file outside the folder of packages: " + path);
    return parsed;
}

void ContentPackages::UseCatalogue(const std::string& text) {
    catalogue = ParseCatalogue(text);
    catalogueText = text;
}

Task<std::string> ContentPackages::FetchCatalogue() {
    const WebReply reply = co_await Send({.url = Address + CatalogueName});
    if (reply.outcome != WebOutcome::Success)
        throw std::runtime_error("The catalogue of packages cannot be fetched: " + reply.error);
    co_return reply.text;
}

Task<> ContentPackages::Open() {
    if (!catalogueText.empty()) co_return;
    fetchedText = co_await FetchCatalogue();
    co_await Update({CatalogueName});
}

Task<std::vector<std::string>> ContentPackages::FindUpdates() {
    fetchedText = co_await FetchCatalogue();
    std::vector<std::string> changed;
    if (fetchedText != catalogueText) changed.emplace_back(CatalogueName);
    co_return changed;
}

Task<> ContentPackages::Update(std::vector<std::string> catalogues) {
    if (catalogues.empty()) co_return;
    // There's only one catalogue. Whoever names it here has just fetched it, with Open or FindUpdates.
    UseCatalogue(fetchedText);
    Files::Write(folder / CatalogueName, catalogueText);
    RemoveUnlisted();
}

void ContentPackages::RemoveUnlisted() {
    std::set<std::string> listed;
    for (auto& [key, package] : catalogue.packages)
        for (auto& [path, file] : package.files) listed.insert(path);
    for (auto& [path, checksum] : std::map(storedChecksums)) { // a copy, since entries are erased
        if (listed.contains(path)) continue;
        std::error_code ignored; // it may be gone already
        fs::remove(folder / "Files" / path, ignored);
        storedChecksums.erase(path);
    }
    Files::Write(folder / ChecksumsName, ToJson(storedChecksums));
    Resources::FilesChanged();
}

// --- On the device ---

void ContentPackages::AddFilesOf(const std::string& key, FilesByPath& files,
                                 std::set<std::string>& visited) const {
    const bool isNew = visited.insert(key).second;
    if (!isNew) return;
    auto package = catalogue.packages.find(key);
    if (package == catalogue.packages.end()) throw std::runtime_error("There is no package '" + key + "'");
    files.insert(package->second.files.begin(), package->second.files.end());
    for (auto& needed : package->second.needs) AddFilesOf(needed, files, visited);
}

ContentPackages::FilesByPath ContentPackages::FilesOf(const std::string& key) const {
    // The key may be the path of a single file instead of a package's name.
    for (auto& [name, package] : catalogue.packages) {
        const auto single = package.files.find(key);
        if (single != package.files.end()) return {*single};
    }
    FilesByPath files;
    std::set<std::string> visited;
    AddFilesOf(key, files, visited);
    return files;
}

bool ContentPackages::IsStored(const std::string& path, const File& file) const {
    const auto stored = storedChecksums.find(path);
    const bool isCurrent = stored != storedChecksums.end() && stored->second == file.checksum;
    return isCurrent && fs::exists(folder / "Files" / path);
}

ContentPackages::FilesByPath ContentPackages::MissingFiles(const std::string& key) const {
    FilesByPath files = FilesOf(key);
    std::erase_if(files, [this](auto& entry) { return IsStored(entry.first, entry.second); });
    return files;
}

int64_t ContentPackages::BytesToFetch(const std::string& key) const {
    int64_t bytes = 0;
    for (auto& [path, file] : MissingFiles(key)) bytes += file.bytes;
    return bytes;
}

bool ContentPackages::IsComplete(const std::string& key) const {
    try {
        return MissingFiles(key).empty();
    } catch (const std::runtime_error&) { return false; }
}

// --- Downloads ---

Task<> ContentPackages::Download(std::string key, std::function<void(double)> progress,
                                 CancellationToken token) {
    const double totalBytes = double(std::max<int64_t>(BytesToFetch(key), 1)); // we divide by it
    double finishedBytes = 0;
    for (auto& [path, file] : MissingFiles(key)) {
        const double fileBytes = double(file.bytes);
        const auto reportProgress = [&](double share) {
            if (progress) progress((finishedBytes + share * fileBytes) / totalBytes);
        };
        co_await FetchFile(path, file, reportProgress, token);
        finishedBytes += fileBytes;
    }
}

// A file is only put in place if it's complete and matches the catalogue.
Task<> ContentPackages::FetchFile(std::string path, File file, std::function<void(double)> progress,
                                  CancellationToken token) {
    static int downloadNumber = 0; // keeps apart files that are downloaded at the same time
    ++downloadNumber;
    const fs::path download = folder / fmt::format("Download {}", downloadNumber);
    const WebReply reply = co_await Send({.url = Address + file.checksum,
                                          .maxReplySize = file.bytes,
                                          .file = download,
                                          .progress = progress,
                                          .token = token});
    if (reply.outcome != WebOutcome::Success) throw std::runtime_error(path + ": " + reply.error);
    auto checksum = Workers::Do([download] { return Checksum(download); });
    co_await Until([&] { return Workers::IsDone(checksum); });
    if (checksum.get() != file.checksum) {
        fs::remove(download);
        throw std::runtime_error(path + " arrived damaged");
    }
    Install(download, path, file);
}

void ContentPackages::Install(const fs::path& download, const std::string& path, const File& file) {
    const fs::path target = folder / "Files" / path;
    fs::create_directories(target.parent_path());
    fs::rename(download, target);
    storedChecksums[path] = file.checksum;
    Files::Write(folder / ChecksumsName, ToJson(storedChecksums));
    Resources::FilesChanged();
}

Task<bool> ContentPackages::Fetch(std::string key) {
    try {
        co_await Open();
        co_await Download(key);
        co_return true;
    } catch (const std::runtime_error& error) {
        Log::Warning("'{}' cannot be loaded: {}", key, error.what());
        co_return false;
    }
}
